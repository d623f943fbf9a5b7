using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>The device's versions are saved as a version list of their own.</summary>
public sealed partial class GameVersionMgr
{
    public static string GetLocalVersionFilePath() =>
        $"{FileUtils.resRoot}/{GameTPHelper.GetTPPath(GameCommPaths.GameVersionFilePath_local)}";

    /// <summary>Saves at once what has changed.</summary>
    public void WriteVersionFile()
    {
        if (!_dataDirty)
            return;

        FileUtils.CreateTxtFile(GetLocalVersionFilePath(), string.Join('\n', _localResVerDict.Values));
        _dataDirty = false;
    }
}
