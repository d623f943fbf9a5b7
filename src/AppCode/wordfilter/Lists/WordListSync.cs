using System.Collections;
using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

namespace WordFilter;

/// <summary>
/// Updates a word list: downloads it if the server has a newer version than the cached copy, or else uses the cached or packaged copy.
/// Downloads that can't be decrypted are discarded. Runs on the main thread, except for the decryption.
/// </summary>
/// <param name="listName">The list's name in log messages.</param>
/// <param name="relativePath">The cached file's path, relative to the resource root. Also the settings key of its ETag.</param>
/// <param name="packagedPath">The asset bundle that is shipped with the game.</param>
/// <param name="url">The list's URL; empty if there is no server.</param>
internal sealed class WordListSync(string listName, string relativePath, string packagedPath, string url, string? secret)
{
    private const int NotModifiedStatus = 304;

    private readonly string _cachedPath = $"{FileUtils.resRoot}/{relativePath}";
    private string? _text;

    /// <summary>Empty if there is no valid cached copy, so the server sends the full list.</summary>
    private string _etag = "";

    /// <summary>The list's lines after <see cref="Run"/>; empty if no copy was found.</summary>
    public IEnumerable<string> Lines =>
        _text?.Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries) ?? [];

    public IEnumerator Run()
    {
        if (url != "")
            yield return LoadCachedCopy();
        if (_text == null)
            yield return LoadPackagedCopy();

        // Without a server the cached copy can't be updated, so the packaged copy takes precedence.
        if (url != "")
            yield return Download();
        else if (_text == null)
            yield return LoadCachedCopy();
    }

    private IEnumerator LoadCachedCopy()
    {
        if (!FileUtils.IsFileExists(_cachedPath))
            yield break;

        var text = Decrypt(FileUtils.ReadBinFromFile(_cachedPath));
        yield return text;

        _text = text.Result;
        if (_text != null)
            _etag = Engine.Current.Settings.GetString(relativePath);
        else
            FileUtils.DeleteFile(_cachedPath);
    }

    private IEnumerator LoadPackagedCopy()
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
            // Delete the ETag of the old cached copy. Otherwise, the server would consider the packaged copy up to date and never send the
            // list again.
            Engine.Current.Settings.Set(relativePath, "");
            FileUtils.CreateBinFile(_cachedPath, packaged);
        }

        var text = Decrypt(packaged);
        yield return text;
        _text = text.Result;
    }

    private IEnumerator Download()
    {
        // Don't use RequestUrlHelper here: a restart of the game, which the filter survives, would cancel the request.
        byte[]? body = null;
        var (status, headers) = (0, Array.Empty<string>());
        yield return Downloader.instance.DownloadHttp(
            url, false, ["If-None-Match", _etag],
            (content, _, code, received) => (body, status, headers) = ((byte[])content, code, received), null);

        if (status == NotModifiedStatus)
        {
            GameLogger.Info($"[FWFilter] {listName} file is the latest version, need not to download");
            yield break;
        }

        var text = Decrypt(body);
        yield return text;
        if (text.Result == null)
            yield break;

        GameLogger.Info($"[FWFilter] {listName} file is not the latest version, save to local");
        _text = text.Result;

        // Save the ETag only after the file. A new ETag with an old file would keep the server from sending the list again.
        var etag = Array.IndexOf(headers, "ETag") + 1;
        if (FileUtils.CreateBinFile(_cachedPath, body) && etag > 0 && etag < headers.Length)
            Engine.Current.Settings.Set(relativePath, headers[etag]);
    }

    private Task<string?> Decrypt(byte[]? data) => Task.Run(() => WordListCipher.Decrypt(data, secret));
}
