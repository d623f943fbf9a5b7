using System.Globalization;
using System.Xml;
using GameEngine.Utils;
using Plugins.Utils;

namespace GameEngine.GameData;

// Reads and writes schema files. Reading an invalid file throws and leaves the loaded schemas unchanged.
public sealed partial class ToolConfigHelper
{
    private const string Root = "SkillData";
    private const string BaseParametersElement = "DataInfo";
    private const string RecordTypesElement = "SubData";

    private static readonly int[] s_defaultPair = [0, 10];

    /// <summary>Reads a schema and replaces the loaded one. If the file is missing, the schema is empty and has version 1.</summary>
    /// <param name="version">0 for the default file.</param>
    public ToolConfigInfo LoadConfig(ConfigType config_type, int version)
    {
        var schema = new ToolConfigInfo { config_type = (int)config_type, version = 1 };
        var path = GetConfigPath(config_type) + (version == 0 ? ".xml" : $"_{version}.xml");
        if (FileUtils.IsFileExists(path))
        {
            ReadSchema(path, schema);
            if (version == 0)
                default_version_dic[config_type] = schema.version;
        }

        return tool_config_dic[GetConfigKey(config_type, schema.version)] = schema;
    }

    /// <summary>Writes a schema and returns the path of its file. Throws if that fails.</summary>
    public string SaveConfig(ToolConfigInfo config_info, bool save_to_default)
    {
        var document = new XmlDocument();
        var root = document.AddChild(Root);
        root.SetAttribute("version", WriteInt(config_info.version));
        SaveParameters(root.AddChild(BaseParametersElement), config_info.data_param_list);

        var kinds = root.AddChild(RecordTypesElement);
        foreach (var kind in config_info.sub_data_dic.Values)
        {
            var element = kinds.AddChild("SubType");
            element.SetAttribute("type_name", kind.type_name);
            element.SetAttribute("code", WriteInt(kind.code));
            element.SetAttribute("lua_code", kind.lua_code);
            SaveParameters(element, kind.param_info_list);
        }

        var path = GetConfigPath((ConfigType)config_info.config_type) + (save_to_default ? ".xml" : $"_{config_info.version}.xml");
        XmlFile.Write(document, path);
        return path;
    }

    private string GetConfigPath(ConfigType configType)
    {
        if (configType is ConfigType.Guide or ConfigType.Story)
            return config_name_array[(int)configType];

        GameLogger.Error("未定义类型");
        return "";
    }

    private static void ReadSchema(string path, ToolConfigInfo schema)
    {
        var root = XmlFile.ReadIfExists(path)?[Root] ?? throw new XmlException($"{path} has no {Root}");
        schema.version = ReadInt(root, "version");
        schema.data_param_list = root[BaseParametersElement] is { } parameters ? ReadParameters(parameters) : [];
        schema.data_toolui_info = GroupParameters(schema.data_param_list);
        if (root[RecordTypesElement] is not { } kinds)
            return;

        var offeredTypeCount = 0;
        foreach (var element in kinds.Entries())
        {
            var kind = ReadRecordType(element);
            schema.sub_data_dic[kind.code] = kind;
            if (kind.code < DataParamInfo.FirstRecordType)
                offeredTypeCount++;
        }

        // Types that share a code are only stored once, so the last elements of the arrays may remain unused.
        schema.sub_code_array = new int[offeredTypeCount];
        schema.sub_name_array = new string[offeredTypeCount];
        var next = 0;
        foreach (var kind in schema.sub_data_dic.Values.Where(static kind => kind.code < DataParamInfo.FirstRecordType))
            (schema.sub_code_array[next], schema.sub_name_array[next++]) = (kind.code, kind.type_name);
    }

    private static SubDataInfo ReadRecordType(XmlElement element)
    {
        var parameters = ReadParameters(element);
        return new SubDataInfo
        {
            type_name = element.GetAttribute("type_name"),
            code = ReadInt(element, "code"),
            lua_code = element.GetAttribute("lua_code"),
            param_info_list = parameters,
            param_toolui_info = GroupParameters(parameters),
        };
    }

    private static ToolUIInfo GroupParameters(List<DataParamInfo> parameters) => new()
    {
        param_int_list = [.. parameters.Where(static parameter => parameter.IsInteger)],
        param_string_list = [.. parameters.Where(static parameter => parameter.IsText)],
        param_data_list = [.. parameters.Where(static parameter => parameter.IsRecord)],
    };

    private static List<DataParamInfo> ReadParameters(XmlElement list) => [.. list.Entries().Select(ReadParameter)];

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

        // 0 is the default of integers, so it isn't written, except for pairs.
        var isDefault = parameter is { default_value: "0", IsInteger: true, param_type: not DataParamInfo.PairType };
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

    private static int ReadInt(XmlElement element, string name) =>
        element.HasAttribute(name) ? ParseInt(element.GetAttribute(name)) : 0;

    private static int ParseInt(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private static string WriteInt(int number) => number.ToString(CultureInfo.InvariantCulture);
}
