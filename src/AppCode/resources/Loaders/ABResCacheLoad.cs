using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads bundles. Downloads that aren't saved in the resource folder are cached.</summary>
public sealed class ABResCacheLoad() : BundleLoad(BaseResLoadType.BRLT_ABCacheLoad)
{
    protected override void LookUpVersion(LoadJob job) =>
        ResManager.Instance.resVersion.GetResVVT(job.FilePath, out job.Version, out job.Revision, out job.Type);

    protected override IEnumerator LoadLocal(LoadJob job)
    {
        var url = ResManagerConfig.GetRealPath(job.ResPath);
        if (job.Revision == -1)
            GameLogger.Warning("{0} not in ver info(GameVersion), use www direct load", job.ResPath);

        using var www = WWWHelper.CreateRequest(url, WWWHelper.ResType.AssetBundle);
        yield return www.Send();
        if (WWWHelper.IsError(www))
        {
            GameLogger.Error("uwr load {0} error: {1}", url, www.Error);
            yield break;
        }

        job.Asset = www.Bundle;
        if (job.Asset != null)
            yield break;

        var path = PathHelper.IsFileExistInPD(job.ResPath)
            ? PathHelper.GetPDResPath(job.ResPath)
            : PathHelper.StreamingAssetsBasePath + job.ResPath;
        var file = Bundle.OpenAsync(path);
        yield return file;
        job.Asset = file.Asset;
        if (job.Asset == null)
            GameLogger.Error("ab load {0} error nil 1", path);
    }

    protected override byte[]? FindCachedDownload(LoadJob job) => DownloadCache.Read(job.FilePath, job.Version);

    protected override void CacheDownload(LoadJob job, byte[] bytes) => DownloadCache.Save(job.FilePath, job.Version, bytes);

    protected override void LogDownloadFailed(string url) => GameLogger.Error("uwr load {0} error nil 3", url);

    protected override void LogInvalidBundle(string url) => GameLogger.Error("uwr load {0} error nil 2", url);
}
