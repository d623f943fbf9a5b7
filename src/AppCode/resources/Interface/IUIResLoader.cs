namespace GameEngine.ResNS.Atlas;

/// <summary>Loads what all screens share. Tasks can wait for the loads that return one.</summary>
public interface IUIResLoader
{
    FrameTask PrepareFont(string fontPath);

    FrameTask PrepareFont2(string fontPath);

    FrameTask PrepareFlyFont(string fontPath);

    FrameTask PrepareLoadView(string loadViewPath, Action? onLoadViewSucceed);

    void PrepareAtlasRes(string[] atlasPaths, Action? onAllLoaded, Action? onOneLoaded);

    Bundle? GetAtlasRes(string atlas);

    /// <summary>Hands a prepared bundle over to the caller.</summary>
    Bundle? PopAtlasRes(string atlas);

    /// <summary>Forgets a prepared bundle, which stays open.</summary>
    void RemoveAtlasRes(string atlas);

    void DestroyAtlasRes(string atlas);

    void ReleaseAllAtlasRes();
}
