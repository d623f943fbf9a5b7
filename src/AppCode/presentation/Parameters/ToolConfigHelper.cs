using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Loads and keeps the schemas by which editors show the records of stories and guides. Main thread only.</summary>
public sealed partial class ToolConfigHelper
{
    private const string BaseName = "基础数据";
    private const string UnknownName = "无对应类型";
    private const string NoSchemaName = "未载入";

    /// <summary>The files of each kind of data, without version and ending.</summary>
    public string[] config_name_array =
        ["Assets/Editor/GuideEditor/GuideEditorConfig", "Assets/Editor/StoryEditor/StoryEditorConfig"];

    /// <summary>The version in the default file of each kind of data.</summary>
    public Dictionary<ConfigType, int> default_version_dic = [];

    /// <summary>The loaded schemas by <see cref="KeyOf"/>.</summary>
    public Dictionary<int, ToolConfigInfo> tool_config_dic = [];

    private static ToolConfigHelper? s_instance;

    public ToolConfigHelper() => s_instance = this;

    public static ToolConfigHelper instance => s_instance ?? new ToolConfigHelper();

    /// <param name="version">0: that of the default file, which is loaded when there is none yet.</param>
    public ToolConfigInfo? GetCurConfigInfo(ConfigType config_type, int version)
    {
        var isDefault = version == 0;
        if (isDefault)
            version = default_version_dic.GetValueOrDefault(config_type, 1);

        var key = KeyOf(config_type, version);
        if (!tool_config_dic.ContainsKey(key) && isDefault)
            LoadConfig(config_type, version);
        return tool_config_dic.GetValueOrDefault(key);
    }

    /// <summary>What editors and files call a kind of record.</summary>
    public string GetParamDataName(int param_type, ConfigType config_type)
    {
        if (GetCurConfigInfo(config_type, 0) is not { } schema)
            return NoSchemaName;
        if (param_type == ParamDataBase.BaseType)
            return BaseName;
        return schema.sub_data_dic.TryGetValue(param_type, out var kind) ? kind.type_name : UnknownName;
    }

    /// <summary>The first kind of that name; an unknown name means the shared parameters.</summary>
    public int GetParamTypeByName(string type_name, ConfigType config_type)
    {
        if (type_name == BaseName || GetCurConfigInfo(config_type, 0) is not { } schema)
            return ParamDataBase.BaseType;

        foreach (var (code, kind) in schema.sub_data_dic)
        {
            if (kind.type_name == type_name)
                return code;
        }

        return ParamDataBase.BaseType;
    }

    /// <summary>0 for what holds no whole number.</summary>
    public int getDefaultValueInt(DataParamInfo param_info)
    {
        // Kind 5 begins at 0 whatever its file says.
        var hasDefault = param_info.IsNumber && param_info.param_type != 5 && param_info.default_value != "";
        return hasDefault ? ParseInt(param_info.default_value) : 0;
    }

    private static int KeyOf(ConfigType config_type, int version) => (int)config_type * 100 + version;

    private string PathOf(ConfigType config_type)
    {
        if (config_type is ConfigType.Guide or ConfigType.Story)
            return config_name_array[(int)config_type];

        GameLogger.Error("未定义类型");
        return "";
    }
}
