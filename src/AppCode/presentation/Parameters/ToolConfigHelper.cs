using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Loads and caches the schemas that describe the records of stories and guides. Main thread only.</summary>
public sealed partial class ToolConfigHelper
{
    private const string BaseTypeName = "基础数据";
    private const string UnknownTypeName = "无对应类型";
    private const string NoSchemaName = "未载入";
    private const string ValueAttribute = "值";

    /// <summary>Paths of the schema files, indexed by <see cref="ConfigType"/>, without version and extension.</summary>
    public string[] config_name_array =
        ["Assets/Editor/GuideEditor/GuideEditorConfig", "Assets/Editor/StoryEditor/StoryEditorConfig"];

    /// <summary>Version of the default schema file per type of data.</summary>
    public Dictionary<ConfigType, int> default_version_dic = [];

    /// <summary>The loaded schemas. Their keys combine the type of data and the version.</summary>
    public Dictionary<int, ToolConfigInfo> tool_config_dic = [];

    private static ToolConfigHelper? s_instance;

    public ToolConfigHelper() => s_instance = this;

    public static ToolConfigHelper instance => s_instance ?? new ToolConfigHelper();

    /// <param name="version">
    /// 0 for the default version, which is loaded if necessary. The default is version 1 until the default file has been read.
    /// </param>
    public ToolConfigInfo? GetCurConfigInfo(ConfigType config_type, int version)
    {
        var isDefault = version == 0;
        if (isDefault)
            version = default_version_dic.GetValueOrDefault(config_type, 1);

        var key = GetConfigKey(config_type, version);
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
            return BaseTypeName;
        return schema.sub_data_dic.TryGetValue(param_type, out var kind) ? kind.type_name : UnknownTypeName;
    }

    /// <summary>Returns the first record type with that name, or <see cref="ParamDataBase.BaseType"/> if there is none.</summary>
    public int GetParamTypeByName(string type_name, ConfigType config_type)
    {
        if (type_name == BaseTypeName || GetCurConfigInfo(config_type, 0) is not { } schema)
            return ParamDataBase.BaseType;

        foreach (var (code, kind) in schema.sub_data_dic)
        {
            if (kind.type_name == type_name)
                return code;
        }

        return ParamDataBase.BaseType;
    }

    /// <summary>Returns 0 if the parameter isn't an integer or has no default value.</summary>
    public int getDefaultValueInt(DataParamInfo param_info)
    {
        // Parameters of type 5 default to 0, even if the file contains another default.
        var hasDefault = param_info.IsInteger && param_info.param_type != 5 && param_info.default_value != "";
        return hasDefault ? ParseInt(param_info.default_value) : 0;
    }

    /// <summary>
    /// Writes a record's values, each as an element with the parameter's name. Uses the schema's defaults for missing values, and omits
    /// values that the schema doesn't define.
    /// </summary>
    public void WriteParamDataToXML(XmlElement data_node, ParamDataBase base_data, ConfigType config_type)
    {
        if (FindParameters(base_data, config_type) is not { } parameters)
            return;

        for (var i = 0; i < parameters.param_int_list.Count; i++)
        {
            var parameter = parameters.param_int_list[i];
            var value = i < base_data.param_int_num ? base_data.param_int_array![i] : getDefaultValueInt(parameter);
            data_node.AddChild(parameter.param_name).SetAttribute(ValueAttribute, WriteInt(value));
        }

        for (var i = 0; i < parameters.param_string_list.Count; i++)
        {
            var parameter = parameters.param_string_list[i];
            var value = i < base_data.param_string_num ? base_data.param_string_array![i] : parameter.default_value;
            data_node.AddChild(parameter.param_name).SetAttribute(ValueAttribute, value);
        }

        for (var i = 0; i < parameters.param_data_list.Count && i < base_data.param_data_num; i++)
            base_data.param_data_array![i]?.writeToXML(data_node.AddChild(parameters.param_data_list[i].param_name), config_type);
    }

    /// <summary>Reads the values that the schema defines. Without a schema, the record doesn't change.</summary>
    public void ReadParamDataFromXML(XmlElement param_node, ParamDataBase base_data, ConfigType config_type)
    {
        if (FindParameters(base_data, config_type) is not { } parameters)
            return;

        base_data.param_int_num = parameters.param_int_list.Count;
        base_data.param_int_array = CreateValues(parameters.param_int_list, parameter => param_node[parameter.param_name] is { } value
            ? XMLUtils.getNodeAttributeInt(value, ValueAttribute, 0)
            : getDefaultValueInt(parameter));
        base_data.param_string_num = parameters.param_string_list.Count;
        base_data.param_string_array = CreateValues(parameters.param_string_list, parameter =>
            param_node[parameter.param_name] is { } value ? value.GetAttribute(ValueAttribute) : parameter.default_value);
        base_data.param_data_num = parameters.param_data_list.Count;
        base_data.param_data_array = CreateValues(parameters.param_data_list, parameter =>
            param_node[parameter.param_name] is { } value ? ParamDataBase.ReadXml(value, config_type) : null);
    }

    private static int GetConfigKey(ConfigType configType, int version) => (int)configType * 100 + version;

    /// <summary>Returns one value per parameter, or null if there are no parameters.</summary>
    private static T[]? CreateValues<T>(List<DataParamInfo> parameters, Func<DataParamInfo, T> getValue) =>
        parameters.Count > 0 ? [.. parameters.Select(getValue)] : null;

    private ToolUIInfo? FindParameters(ParamDataBase data, ConfigType configType) =>
        GetCurConfigInfo(configType, 0)?.GetParameters(data.param_type);
}

/// <summary>The types of data whose records have a schema.</summary>
public enum ConfigType
{
    Guide = 0,
    Story = 1,

    /// <summary>Number of types.</summary>
    MAX_CONFIG_TYPE = 2,
}
