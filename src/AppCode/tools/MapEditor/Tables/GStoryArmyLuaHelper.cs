using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The armies that take part in stories.</summary>
public static class GStoryArmyLuaHelper
{
    private const string Module = "BaseData_StoryArmyDefine";

    private static readonly Dictionary<int, GStoryArmyLuaData> _data_dic = [];

    /// <summary>Reads the module's file anew.</summary>
    public static void InitConfig()
    {
        _data_dic.Clear();
        LuaModuleFile.Reload(Module);
        if (LuaScriptMgr.Instance.GetLuaTable(Module) is not { } table)
        {
            GameLogger.Error("no_config");
            return;
        }

        foreach (var (id, row) in table.Rows())
        {
            _data_dic[id] = new GStoryArmyLuaData(
                id, row.GetInt("mainstay"), row.GetInt("job"), row.GetInt("legion_type"), row.GetText("desc"));
        }
    }

    public static GStoryArmyLuaData? GetData(int cfg_id) => _data_dic.GetValueOrDefault(cfg_id);

    public static Dictionary<int, GStoryArmyLuaData> GetDict() => _data_dic;

    public sealed record GStoryArmyLuaData(int id, int mainstay, int job, int legion_type, string? desc);
}
