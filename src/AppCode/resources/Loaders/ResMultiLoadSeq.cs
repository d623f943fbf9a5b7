using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads several bundles one after another. The caller owns them.</summary>
/// <param name="simOnMultiLoaded">Called once, after all bundles.</param>
/// <param name="simOnSingleLoaded">Called after each bundle, with its path.</param>
public sealed class ResMultiLoadSeq(
    string[] resPaths, ResManager.SimMultiLoadFinished? simOnMultiLoaded, ResManager.SimLoadWithParamFinished? simOnSingleLoaded)
{
    private readonly BasicResLoad _loader = ResLoadConfig.GetResLoad();
    private readonly EngineObject?[] _assets = new EngineObject?[resPaths.Length];
    private int _loadedCount;

    public void BeginLoad()
    {
        GameLogger.Assert(resPaths.Length > 0);
        _loadedCount = 0;
        if (resPaths.Length > 0)
            _loader.BeginLoad(resPaths[0], OnSeqLoad);
    }

    private void OnSeqLoad(EngineObject? asset)
    {
        _assets[_loadedCount] = asset;
        simOnSingleLoaded?.Invoke(asset, resPaths[_loadedCount]);
        if (++_loadedCount < resPaths.Length)
            _loader.BeginLoad(resPaths[_loadedCount], OnSeqLoad);
        else
            simOnMultiLoaded?.Invoke(_assets);
    }
}
