using System.Collections;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads bundles. Downloads that aren't saved in the resource folder are repeated for each load.</summary>
public sealed class ABResLoad() : BundleLoad(BaseResLoadType.BRLT_ABLoad)
{
    protected override void LookUpVersion(LoadJob job) =>
        ResManager.Instance.resVersion.GetResVT(job.FilePath, out job.Version, out job.Type);

    protected override IEnumerator LoadLocal(LoadJob job)
    {
        const WWWHelper.ResType kind = WWWHelper.ResType.AssetBundle;
        var url = ResManagerConfig.GetRealPath(job.ResPath);
        yield return WWWHelper.Load(
            url, kind,
            (content, _) => job.Asset = content as EngineObject,
            static (realUrl, error, errorType) => GameLogger.Error("uwr load {0} error: {1}, {2}", realUrl, error, errorType),
            customRequestDelegate: () =>
            {
                GameLogger.Info("downloadWWW:" + url);
                return WWWHelper.CreateRequest(url, kind);
            },
            autoUnload: false);
        if (job.Asset == null)
            GameLogger.Error("uwr load {0} error nil 51", url);
    }

    protected override void LogDownloadFailed(string url) => GameLogger.Error("uwr load {0} error nil 61", url);

    protected override void LogInvalidBundle(string url) => GameLogger.Error("uwr load {0} error nil 6", url);
}
