using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads a list of bundles all at once. They belong to the caller.</summary>
/// <param name="simOnMultiLoaded">Called once at the end.</param>
/// <param name="simOnSingleLoaded">Called for each bundle as it comes, with its path.</param>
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
