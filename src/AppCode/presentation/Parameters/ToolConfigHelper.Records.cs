using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

// Reads and writes a record's values in the XML files of stories and guides. Each value is an element named by the schema.
public sealed partial class ToolConfigHelper
{
    private const string ValueAttribute = "值";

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
        base_data.param_int_array = Fill(parameters.param_int_list, parameter => param_node[parameter.param_name] is { } value
            ? XMLUtils.getNodeAttributeInt(value, ValueAttribute, 0)
            : getDefaultValueInt(parameter));
        base_data.param_string_num = parameters.param_string_list.Count;
        base_data.param_string_array = Fill(parameters.param_string_list, parameter =>
            param_node[parameter.param_name] is { } value ? value.GetAttribute(ValueAttribute) : parameter.default_value);
        base_data.param_data_num = parameters.param_data_list.Count;
        base_data.param_data_array = Fill(parameters.param_data_list, parameter =>
            param_node[parameter.param_name] is { } value ? ParamDataBase.ReadXml(value, config_type) : null);
    }

    /// <summary>Returns one value per parameter, or null if there are no parameters.</summary>
    private static T[]? Fill<T>(List<DataParamInfo> parameters, Func<DataParamInfo, T> getValue) =>
        parameters.Count > 0 ? [.. parameters.Select(getValue)] : null;

    private ToolUIInfo? FindParameters(ParamDataBase data, ConfigType config_type) =>
        GetCurConfigInfo(config_type, 0)?.GetParameters(data.param_type);
}
