using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Loads and caches the schemas that describe the records of stories and guides. Main thread only.</summary>
public sealed partial class ToolConfigHelper
{
    private const string BaseName = "基础数据";
    private const string UnknownName = "无对应类型";
    private const string NoSchemaName = "未载入";

    /// <summary>Path of the schema files per type of data, without version and extension.</summary>
    public string[] config_name_array =
        ["Assets/Editor/GuideEditor/GuideEditorConfig", "Assets/Editor/StoryEditor/StoryEditorConfig"];

    /// <summary>Version of the default schema file per type of data.</summary>
    public Dictionary<ConfigType, int> default_version_dic = [];

    /// <summary>The loaded schemas. Their keys combine the type of data and the version.</summary>
    public Dictionary<int, ToolConfigInfo> tool_config_dic = [];

    private static ToolConfigHelper? s_instance;

    public ToolConfigHelper() => s_instance = this;

    public static ToolConfigHelper instance => s_instance ?? new ToolConfigHelper();

    /// <param name="version">0 for the default version, which is loaded if necessary. It is 1 until the default file has been read.</param>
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

    /// <summary>Returns the name of a record type in editors and files.</summary>
    public string GetParamDataName(int param_type, ConfigType config_type)
    {
        if (GetCurConfigInfo(config_type, 0) is not { } schema)
            return NoSchemaName;
        if (param_type == ParamDataBase.BaseType)
            return BaseName;
        return schema.sub_data_dic.TryGetValue(param_type, out var kind) ? kind.type_name : UnknownName;
    }

    /// <summary>Returns the first record type with that name, or <see cref="ParamDataBase.BaseType"/> if there is none.</summary>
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

    /// <summary>Returns 0 for a parameter that isn't an integer.</summary>
    public int getDefaultValueInt(DataParamInfo param_info)
    {
        // Parameters of type 5 default to 0, even if the file contains another default.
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
