using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads several bundles in parallel. The caller owns them.</summary>
/// <param name="simOnMultiLoaded">Called once, after all bundles.</param>
/// <param name="simOnSingleLoaded">Called after each bundle, with its path.</param>
public sealed class ResMultiLoadCon(
    string[] resPaths, ResManager.SimMultiLoadFinished? simOnMultiLoaded, ResManager.SimLoadWithParamFinished? simOnSingleLoaded)
{
    private readonly EngineObject?[] _assets = new EngineObject?[resPaths.Length];
    private int _loadedCount;

    public void BeginLoad()
    {
        GameLogger.Assert(resPaths.Length > 0);
        _loadedCount = 0;
        for (var i = 0; i < resPaths.Length; i++)
            ResLoadConfig.GetResLoad().BeginLoad(resPaths[i], OnConLoad, i);
    }

    private void OnConLoad(EngineObject? asset, object? param)
    {
        var index = (int)param!;
        _assets[index] = asset;
        simOnSingleLoaded?.Invoke(asset, resPaths[index]);
        if (++_loadedCount == resPaths.Length)
            simOnMultiLoaded?.Invoke(_assets);
    }
}
