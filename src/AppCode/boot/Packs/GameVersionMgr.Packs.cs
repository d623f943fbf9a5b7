using GameEngine.ResNS;

namespace GameEngine.UpdateSys;

// Connects the version lists with the content packs and the script packages.
public sealed partial class GameVersionMgr
{
    private static partial bool IsPackDownloaded(int packId) =>
        DLCManager.Instance.GetDLCState(packId) == DLCManager.DLC_STATE_DOWNLOADED;

    private partial void OnServerVersionsLoaded(GameVersionData data)
    {
        DLCManager.Instance.InitServerVersionInfo(data.resVerDict, data.config);
        LuaResMgr.instance.InitPackagesInfo(data.resVerDict, data.config);
    }

    private partial void OnLocalVersionsLoaded(GameVersionData data) => DLCManager.Instance.InitLocalVersionInfo(data.config);
}
