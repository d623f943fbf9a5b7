using System.Globalization;
using System.Xml;
using Plugins.Utils;

namespace GameEngine.GameData;

// Reads and writes schema files. Reading an invalid file throws and leaves the loaded schemas unchanged.
public sealed partial class ToolConfigHelper
{
    private const string Root = "SkillData";
    private const string BaseParametersElement = "DataInfo";
    private const string RecordTypesElement = "SubData";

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

    private static void ReadSchema(string path, ToolConfigInfo schema)
    {
        var root = XmlFile.Read(path)?[Root] ?? throw new XmlException($"{path} has no {Root}");
        schema.version = ReadInt(root, "version");
        schema.data_param_list = root[BaseParametersElement] is { } parameters ? ReadParameters(parameters) : [];
        schema.data_toolui_info = GroupParameters(schema.data_param_list);
        if (root[RecordTypesElement] is not { } kinds)
            return;

        var choices = 0;
        foreach (var element in kinds.Entries())
        {
            var kind = ReadRecordType(element);
            schema.sub_data_dic[kind.code] = kind;
            if (kind.code < DataParamInfo.FirstRecordType)
                choices++;
        }

        // Types that share a code are only stored once, so the last elements of the arrays may remain unused.
        schema.sub_code_array = new int[choices];
        schema.sub_name_array = new string[choices];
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
        param_int_list = [.. parameters.Where(static parameter => parameter.IsNumber)],
        param_string_list = [.. parameters.Where(static parameter => parameter.IsText)],
        param_data_list = [.. parameters.Where(static parameter => parameter.IsRecord)],
    };

    private static List<DataParamInfo> ReadParameters(XmlElement list) => [.. list.Entries().Select(ReadParameter)];

    private static int ReadInt(XmlElement element, string name) =>
        element.HasAttribute(name) ? ParseInt(element.GetAttribute(name)) : 0;

    private static int ParseInt(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private static string WriteInt(int number) => number.ToString(CultureInfo.InvariantCulture);
}
