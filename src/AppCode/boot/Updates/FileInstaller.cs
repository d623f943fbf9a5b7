using System.Collections;
using Plugins.Base;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Verifies a downloaded file and writes it to the resource folder.</summary>
/// <param name="expectedVersion">The version in the server's list. Null accepts any version.</param>
internal sealed class FileInstaller(string path, byte[] content, string? expectedVersion)
{
    /// <summary>Files up to this many bytes are written immediately, since a worker thread would take until the next frame.</summary>
    private const int MaxImmediateWriteSize = 1 << 18;

    private string _version = "";

    /// <summary>Whether the file has the expected version. If not, it isn't written.</summary>
    public bool HasExpectedVersion => expectedVersion == null || _version == expectedVersion;

    public bool IsWritten { get; private set; }

    public IEnumerator Install()
    {
        if (content.Length <= MaxImmediateWriteSize)
        {
            Save();
            yield break;
        }

        var saving = Task.Run(Save);
        yield return saving;
    }

    /// <summary>Reports why the file wasn't written.</summary>
    /// <param name="url">The URL from which the file was downloaded.</param>
    /// <param name="updater">The updater's name in the log.</param>
    public void ReportFailure(string url, string updater, LogRespondData.SimLogRespond? respond)
    {
        if (!HasExpectedVersion)
        {
            respond?.Invoke(LogRespondData.RES_MD5CHECK_FAILED, $"url={url} localVersion={_version} serverVersion={expectedVersion}");
            BaseLogger.Error("{0}: Download File MD5 Not Pass ({1}({2}/{3}))", updater, url, _version, expectedVersion);
        }
        else
        {
            respond?.Invoke(LogRespondData.RES_WRITE_FAILED, $"url={url} localFilePath={ResourceFolder.GetFullPath(path)}");
        }
    }

    private void Save()
    {
        _version = GameVersionEntryUtils.GenVersion(content);
        IsWritten = HasExpectedVersion && ResourceFolder.Write(path, content);
    }
}
