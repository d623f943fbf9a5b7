using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

/// <summary>Loads and caches the schemas that describe the records of stories and guides. Main thread only.</summary>
public sealed partial class ToolConfigHelper
{
    private const string BaseName = "基础数据";
    private const string UnknownName = "无对应类型";
    private const string NoSchemaName = "未载入";
    private const string ValueAttribute = "值";

    /// <summary>Path of the schema files per type of data, without version and extension.</summary>
    public string[] config_name_array =
        ["Assets/Editor/GuideEditor/GuideEditorConfig", "Assets/Editor/StoryEditor/StoryEditorConfig"];

    /// <summary>Version of the default schema file per type of data.</summary>
    public Dictionary<ConfigType, int> default_version_dic = [];

    /// <summary>The loaded schemas. Their keys combine the type of data and the version.</summary>
    public Dictionary<int, ToolConfigInfo> tool_config_dic = [];

    private static ToolConfigHelper? s_instance;
    private static readonly int[] s_defaultPair = [0, 10];

    public ToolConfigHelper() => s_instance = this;

    public static ToolConfigHelper instance => s_instance ?? new ToolConfigHelper();

    /// <param name="version">0 for the default version, which is loaded if necessary. It is 1 until the default file has been read.</param>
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

    /// <summary>
    /// Writes a record's values. Uses the schema's defaults for missing values, and omits values that the schema doesn't define.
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

    private static int GetConfigKey(ConfigType config_type, int version) => (int)config_type * 100 + version;

    private string GetConfigPath(ConfigType config_type)
    {
        if (config_type is ConfigType.Guide or ConfigType.Story)
            return config_name_array[(int)config_type];

        GameLogger.Error("未定义类型");
        return "";
    }

    /// <summary>Returns one value per parameter, or null if there are no parameters.</summary>
    private static T[]? CreateValues<T>(List<DataParamInfo> parameters, Func<DataParamInfo, T> getValue) =>
        parameters.Count > 0 ? [.. parameters.Select(getValue)] : null;

    private ToolUIInfo? FindParameters(ParamDataBase data, ConfigType config_type) =>
        GetCurConfigInfo(config_type, 0)?.GetParameters(data.param_type);

    private static DataParamInfo ReadParameter(XmlElement element, int order)
    {
        var parameter = new DataParamInfo
        {
            order = order,
            param_name = element.GetAttribute("param_name"),
            lua_code = element.GetAttribute("lua_code"),
            param_type = ReadInt(element, "param_type"),
            default_value = element.GetAttribute("default_value"),
            check_param = element.GetAttribute("check_param"),
            disable_edit = ReadInt(element, "disable_edit") != 0,
        };

        if (parameter.param_type == DataParamInfo.ChoiceType)
            ReadChoices(element, parameter);
        else if (parameter.param_type == DataParamInfo.PairType)
            parameter.int_array = ReadInts(element, s_defaultPair.Length) ?? [.. s_defaultPair];

        if (parameter.check_param != "")
            ReadDisplayCondition(element, parameter);
        return parameter;
    }

    private static void ReadChoices(XmlElement element, DataParamInfo parameter)
    {
        parameter.show_array = element.GetAttribute("show_array").Split(',');
        parameter.use_int_array = element.HasAttribute("int_array");
        parameter.int_array = parameter.use_int_array
            ? ReadInts(element, parameter.show_array.Length)
            : [.. Enumerable.Range(0, parameter.show_array.Length)];
    }

    /// <summary>Returns null if the attribute doesn't contain exactly <paramref name="count"/> integers.</summary>
    private static int[]? ReadInts(XmlElement element, int count)
    {
        var texts = element.GetAttribute("int_array").Split(',');
        return texts.Length == count ? [.. texts.Select(ParseInt)] : null;
    }

    private static void ReadDisplayCondition(XmlElement element, DataParamInfo parameter)
    {
        parameter.need_check = true;
        var values = element.GetAttribute("check_show_value");
        parameter.check_show_value = values == "" ? ["1"] : values.Split(',');

        parameter.use_check_show_name = element.HasAttribute("check_show_name");
        var names = parameter.use_check_show_name ? element.GetAttribute("check_show_name").Split(',') : [];
        var missing = Math.Max(0, parameter.check_show_value.Length - names.Length);
        parameter.check_show_name = [.. names, .. Enumerable.Repeat(parameter.param_name, missing)];
    }

    private static void SaveParameters(XmlElement list, List<DataParamInfo> parameters)
    {
        foreach (var parameter in parameters)
            SaveParamInfoToXML(list.AddChild("DataParam"), parameter);
    }

    private static void SaveParamInfoToXML(XmlElement element, DataParamInfo parameter)
    {
        element.SetAttribute("param_name", parameter.param_name);
        element.SetAttribute("param_type", WriteInt(parameter.param_type));
        element.SetAttribute("lua_code", parameter.lua_code);

        if (parameter.param_type == DataParamInfo.ChoiceType)
        {
            SetListAttribute(element, "show_array", parameter.show_array);
            if (parameter.use_int_array)
                SetListAttribute(element, "int_array", parameter.int_array);
        }
        else if (parameter is { param_type: DataParamInfo.PairType, int_array.Length: 2 })
        {
            SetListAttribute(element, "int_array", parameter.int_array);
        }

        // 0 is the default of all integers except pairs, so it isn't written.
        var isDefault = parameter is { default_value: "0", IsNumber: true, param_type: not DataParamInfo.PairType };
        if (parameter.default_value != "" && !parameter.IsRecord && !isDefault)
            element.SetAttribute("default_value", parameter.default_value);

        if (parameter.need_check)
        {
            element.SetAttribute("check_param", parameter.check_param);
            SetListAttribute(element, "check_show_value", parameter.check_show_value);
            if (parameter.use_check_show_name)
                SetListAttribute(element, "check_show_name", parameter.check_show_name);
        }

        if (parameter.disable_edit)
            element.SetAttribute("disable_edit", "1");
    }

    private static void SetListAttribute<T>(XmlElement element, string name, T[]? items)
    {
        if (items is { Length: > 0 })
            element.SetAttribute(name, string.Join(',', items));
    }
}

/// <summary>The types of data whose records have a schema.</summary>
public enum ConfigType
{
    Guide = 0,
    Story = 1,

    /// <summary>Number of types.</summary>
    MAX_CONFIG_TYPE = 2,
}
