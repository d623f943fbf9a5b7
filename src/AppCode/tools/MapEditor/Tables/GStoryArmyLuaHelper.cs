using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The armies that appear in stories.</summary>
public static class GStoryArmyLuaHelper
{
    private const string ModuleName = "BaseData_StoryArmyDefine";

    private static readonly Dictionary<int, GStoryArmyLuaData> s_armies = [];

    /// <summary>Reloads the armies from their Lua module.</summary>
    public static void InitConfig()
    {
        s_armies.Clear();
        LuaModuleFile.Reload(ModuleName);
        if (LuaScriptMgr.Instance.GetLuaTable(ModuleName) is not { } table)
        {
            GameLogger.Error("no_config");
            return;
        }

        foreach (var (id, row) in table.Rows())
        {
            s_armies[id] = new GStoryArmyLuaData(
                id, row.GetInt("mainstay"), row.GetInt("job"), row.GetInt("legion_type"), row.GetText("desc"));
        }
    }

    public static GStoryArmyLuaData? GetData(int cfg_id) => s_armies.GetValueOrDefault(cfg_id);

    public static Dictionary<int, GStoryArmyLuaData> GetDict() => s_armies;

    public sealed record GStoryArmyLuaData(int id, int mainstay, int job, int legion_type, string? desc);
}
