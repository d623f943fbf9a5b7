using GameEngine.ResNS;

namespace GameEngine.UpdateSys;

// Connects the version lists with the content packs and the script packages.
public sealed partial class GameVersionMgr
{
    static partial void CheckMissingPack(int packId, ref bool isMissing) =>
        isMissing = DLCManager.Instance.GetDLCState(packId) != DLCManager.DLC_STATE_DOWNLOADED;

    partial void OnServerVersionsLoaded(GameVersionData data)
    {
        DLCManager.Instance.InitServerVersionInfo(data.resVerDict, data.config);
        LuaResMgr.instance.InitPackagesInfo(data.resVerDict, data.config);
    }

    partial void OnLocalVersionsLoaded(GameVersionData data) => DLCManager.Instance.InitLocalVersionInfo(data.config);
}
