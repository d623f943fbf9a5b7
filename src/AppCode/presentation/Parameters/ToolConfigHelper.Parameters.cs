using System.Xml;

namespace GameEngine.GameData;

// Reads and writes a parameter in a schema's file.
public sealed partial class ToolConfigHelper
{
    private static readonly int[] s_defaultPair = [0, 10];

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

        if (parameter.param_type == DataParamInfo.Choice)
            ReadChoices(element, parameter);
        else if (parameter.param_type == DataParamInfo.Pair)
            parameter.int_array = ReadInts(element, s_defaultPair.Length) ?? [.. s_defaultPair];

        if (parameter.check_param != "")
            ReadCheck(element, parameter);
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

    private static void ReadCheck(XmlElement element, DataParamInfo parameter)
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

        if (parameter.param_type == DataParamInfo.Choice)
        {
            SetList(element, "show_array", parameter.show_array);
            if (parameter.use_int_array)
                SetList(element, "int_array", parameter.int_array);
        }
        else if (parameter is { param_type: DataParamInfo.Pair, int_array.Length: 2 })
        {
            SetList(element, "int_array", parameter.int_array);
        }

        // 0 is the default of all integers except pairs, so it isn't written.
        var isDefault = parameter is { default_value: "0", IsNumber: true, param_type: not DataParamInfo.Pair };
        if (parameter.default_value != "" && !parameter.IsRecord && !isDefault)
            element.SetAttribute("default_value", parameter.default_value);

        if (parameter.need_check)
        {
            element.SetAttribute("check_param", parameter.check_param);
            SetList(element, "check_show_value", parameter.check_show_value);
            if (parameter.use_check_show_name)
                SetList(element, "check_show_name", parameter.check_show_name);
        }

        if (parameter.disable_edit)
            element.SetAttribute("disable_edit", "1");
    }

    private static void SetList<T>(XmlElement element, string name, T[]? items)
    {
        if (items is { Length: > 0 })
            element.SetAttribute(name, string.Join(',', items));
    }
}
