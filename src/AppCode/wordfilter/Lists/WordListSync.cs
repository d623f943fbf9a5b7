using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace WordFilter;

/// <summary>
/// Brings one word list up to date: asks the server for a newer copy than the cached one, and makes do with the cached or
/// the packaged copy otherwise. Only a list that decrypts replaces a good copy. Main thread, but for the decryption.
/// </summary>
/// <param name="name">The list's name in the log.</param>
/// <param name="path">The cached file under the resource root, and the key of its ETag in the settings.</param>
/// <param name="packagedPath">The bundle that comes with the game.</param>
/// <param name="url">The list's address; empty where no server has one.</param>
internal sealed class WordListSync(string name, string path, string packagedPath, string url, string? secret)
{
    private const int NotModified = 304;

    private readonly string _file = $"{FileUtils.resRoot}/{path}";
    private string? _text;

    /// <summary>Stays empty without a good cached copy, so that the server sends the whole list.</summary>
    private string _etag = "";

    /// <summary>The lines of the best copy after the run; none without any.</summary>
    public IEnumerable<string> Lines =>
        _text?.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) ?? [];

    public IEnumerator Run()
    {
        if (url != "")
            yield return LoadCached();
        if (_text == null)
            yield return LoadPackaged();

        // Without a server nothing would ever renew what one has sent before: that counts last.
        if (url != "")
            yield return Download();
        else if (_text == null)
            yield return LoadCached();
    }

    private IEnumerator LoadCached()
    {
        if (!FileUtils.IsFileExists(_file))
            yield break;

        var text = Decrypt(FileUtils.ReadBinFromFile(_file));
        yield return text;

        _text = text.Result;
        if (_text != null)
            _etag = Engine.Current.Settings.GetText(path);
        else
            FileUtils.DeleteFile(_file);
    }

    private IEnumerator LoadPackaged()
    {
        byte[]? packaged = null;
        yield return ResManager.Instance.SimLoadRes(packagedPath, asset =>
        {
            if (asset is TextAsset text)
                packaged = text.Bytes;
        });
        if (packaged == null)
            yield break;

        if (url != "")
        {
            // The ETag belongs to a copy that is gone: the server would take this one for it and never send the list again.
            Engine.Current.Settings.Set(path, "");
            FileUtils.CreateBinFile(_file, packaged);
        }

        var text = Decrypt(packaged);
        yield return text;
        _text = text.Result;
    }

    private IEnumerator Download()
    {
        // Not by the running game's object: that goes when the game starts again, but the filter stays.
        byte[]? body = null;
        var (status, headers) = (0, Array.Empty<string>());
        yield return Downloader.instance.DownloadHttp(
            url, false, ["If-None-Match", _etag],
            (content, _, code, received) => (body, status, headers) = ((byte[])content, code, received), null);

        if (status == NotModified)
        {
            GameLogger.Info($"[FWFilter] {name} file is the latest version, need not to download");
            yield break;
        }

        var text = Decrypt(body);
        yield return text;
        if (text.Result == null)
            yield break;

        GameLogger.Info($"[FWFilter] {name} file is not the latest version, save to local");
        _text = text.Result;

        // The ETag comes last: with an old file under a new ETag, the server would never send the list again.
        var etag = Array.IndexOf(headers, "ETag") + 1;
        if (FileUtils.CreateBinFile(_file, body) && etag > 0 && etag < headers.Length)
            Engine.Current.Settings.Set(path, headers[etag]);
    }

    private Task<string?> Decrypt(byte[]? data) => Task.Run(() => WordListCipher.Decrypt(data, secret));
}
