using System.Collections;
using GameEngine.UpdateSys;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Base class of the bundle loaders. The version lists determine whether to load the local file or to download a new one. Downloads
/// that don't match their listed version are never opened.
/// </summary>
public abstract class BundleLoad(BaseResLoadType type) : BasicResLoad(type)
{
    public sealed override IEnumerator DoLoadInner(string resPath, Delegate onLoadedDelegate, bool autoUnload)
    {
        if (!ResManagerConfig.IsInRoot(ResManagerConfig.basePath + resPath))
        {
            GameLogger.Error("uwr load {0} error: {1}", resPath, "the path leaves the resource folder");
            CallOnLoadedDelegate(null, onLoadedDelegate);
            yield break;
        }

        var job = new LoadJob(resPath);
        LookUpVersion(job);
        var isRemote = job.Type is >= GameResVerEntry.RT_DOWNLOAD and <= GameResVerEntry.RT_DOWNLOAD_NOPD_PRELOAD;
        if (!isRemote)
            yield return ResManager.Instance.resVersion.CheckDownloadedFile(job.FilePath, () => isRemote = true);

        yield return isRemote ? Download(job) : LoadLocal(job);
        CallOnLoadedDelegate(job.Asset, onLoadedDelegate);
        if (isRemote && autoUnload && job.Asset is Bundle bundle)
            bundle.Close(destroyAssets: false);
    }

    /// <summary>Sets the job's version and type from the version lists.</summary>
    protected abstract void LookUpVersion(LoadJob job);

    protected abstract IEnumerator LoadLocal(LoadJob job);

    /// <summary>Returns a cached download that isn't saved in the resource folder, or null. Can run on any thread.</summary>
    protected virtual byte[]? FindCachedDownload(LoadJob job) => null;

    /// <summary>Caches a download that isn't saved in the resource folder. Can run on any thread.</summary>
    protected virtual void CacheDownload(LoadJob job, byte[] bytes)
    {
    }

    protected abstract void LogDownloadFailed(string url);

    protected abstract void LogInvalidBundle(string url);

    private IEnumerator Download(LoadJob job)
    {
        var url = ResDownloadHelper.CreateURDownloadUrl(ResManagerConfig.GetRealUrlPath(job.ResPath), job.Version);
        var isTemporary = job.Type is GameResVerEntry.RT_DOWNLOAD_NOPD or GameResVerEntry.RT_DOWNLOAD_NOPD_PRELOAD;
        byte[]? bytes = null;
        if (isTemporary)
        {
            var search = Task.Run(() => FindCachedDownload(job));
            yield return search;
            bytes = search.Result;
        }

        if (bytes == null)
        {
            yield return ResDownloadHelper.Download(
                url, WWWHelper.ResType.Bytes, (content, _) => bytes = (byte[])content, null,
                isValid: content => ResVersion.MatchesVersion(job.FilePath, job.Version, (byte[])content));
            if (bytes == null)
            {
                LogDownloadFailed(url);
                yield break;
            }

            var isValid = false;
            yield return isTemporary ? VerifyAndCacheDownload(job, bytes, () => isValid = true) : Save(job, bytes, () => isValid = true);
            if (!isValid)
                bytes = null;
        }

        if (bytes != null)
            job.Asset = Bundle.Open(bytes, url);
        if (job.Asset == null)
            LogInvalidBundle(url);
    }

    private static IEnumerator Save(LoadJob job, byte[] bytes, Action onValid) =>
        ResManager.Instance.resVersion.SavePDRes(job.FilePath, job.Version, bytes, result =>
        {
            // A file that couldn't be written is used anyway: a full disk must not stop the game.
            if (result != SaveResult.VersionMismatch)
                onValid();
        });

    private IEnumerator VerifyAndCacheDownload(LoadJob job, byte[] bytes, Action onValid)
    {
        var work = Task.Run(() =>
        {
            if (!ResVersion.MatchesVersion(job.FilePath, job.Version, bytes))
                return false;

            CacheDownload(job, bytes);
            return true;
        });
        yield return work;
        if (work.Result)
            onValid();
    }

    /// <summary>A file that is being loaded, and the result.</summary>
    protected sealed class LoadJob(string resPath)
    {
        public string ResPath { get; } = resPath;

        public string FilePath { get; } = ResManagerConfig.GetFilePath(resPath);

        /// <summary>The MD5 of the file.</summary>
        public string Version = "";

        /// <summary>The revision; -1 if the file isn't listed.</summary>
        public int Revision = -1;

        /// <summary>How to fetch the file: one of the RT_ constants of <see cref="GameResVerEntry"/>.</summary>
        public int Type;

        /// <summary>The result; null after a failure.</summary>
        public EngineObject? Asset;
    }
}
