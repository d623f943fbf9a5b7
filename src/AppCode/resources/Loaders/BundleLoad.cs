using System.Collections;
using GameEngine.UpdateSys;
using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Base of the bundle loaders: takes the device's copy or a download, as the version lists say. Bytes of another version
/// than the listed one are never opened.
/// </summary>
public abstract partial class BundleLoad(BaseResLoadType type) : BasicResLoad(type)
{
    public sealed override IEnumerator DoLoadInner(string resPath, Delegate onLoadedDelegate, bool autoUnload)
    {
        if (!ResManagerConfig.IsInRoot(ResManagerConfig.basePath + resPath))
        {
            GameLogger.Error("uwr load {0} error: {1}", resPath, "the path leaves the resource folder");
            CallOnLoadedDelegate(null, onLoadedDelegate);
            yield break;
        }

        var job = new Job(resPath);
        GetSource(job);
        var isRemote = job.Type is >= GameResVerEntry.RT_DOWNLOAD and <= GameResVerEntry.RT_DOWNLOAD_NOPD_PRELOAD;
        if (!isRemote)
            yield return ResManager.Instance.resVersion.CheckPDRes(job.FilePath, () => isRemote = true);

        yield return isRemote ? Download(job) : LoadLocal(job);
        CallOnLoadedDelegate(job.Asset, onLoadedDelegate);
        if (isRemote && autoUnload && job.Asset is Bundle bundle)
            bundle.Close(destroyAssets: false);
    }

    /// <summary>Looks the file up in the version lists.</summary>
    protected abstract void GetSource(Job job);

    protected abstract IEnumerator LoadLocal(Job job);

    /// <summary>Finds an earlier download of a file that is not kept among the resources. Any thread.</summary>
    protected virtual byte[]? FindKept(Job job) => null;

    /// <summary>Keeps a download for <see cref="FindKept"/>. Any thread.</summary>
    protected virtual void Keep(Job job, byte[] bytes)
    {
    }

    protected abstract void LogDownloadFailed(string url);

    protected abstract void LogNoBundle(string url);

    /// <summary>One load on its way.</summary>
    protected sealed class Job(string resPath)
    {
        public string ResPath { get; } = resPath;

        public string FilePath { get; } = ResManagerConfig.GetFilePath(resPath);

        /// <summary>The MD5 of the file's bytes.</summary>
        public string Version = "";

        /// <summary>The revision; -1 for none.</summary>
        public int Ver = -1;

        /// <summary>The way to fetch the file: see <see cref="GameResVerEntry"/>.</summary>
        public int Type;

        /// <summary>The result.</summary>
        public EngineObject? Asset;
    }
}
