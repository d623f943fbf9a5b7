namespace GameEngine.ResNS.Atlas;

/// <summary>Loads the resources that all screens share. Other coroutines can wait for the returned ones.</summary>
public interface IUIResLoader
{
    Coroutine PrepareFont(string fontPath);

    Coroutine PrepareFont2(string fontPath);

    Coroutine PrepareFlyFont(string fontPath);

    Coroutine PrepareLoadView(string loadViewPath, Action? onLoadViewSucceed);

    void PrepareAtlasRes(string[] atlasPaths, Action? onAllLoaded, Action? onOneLoaded);

    Bundle? GetAtlasRes(string atlas);

    /// <summary>Removes a loaded bundle, which then belongs to the caller.</summary>
    Bundle? PopAtlasRes(string atlas);

    /// <summary>Removes a loaded bundle without closing it.</summary>
    void RemoveAtlasRes(string atlas);

    void DestroyAtlasRes(string atlas);

    void ReleaseAllAtlasRes();
}
