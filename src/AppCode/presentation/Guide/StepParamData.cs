using System.Xml;
using GameEngine.GameData;

namespace GameEngine.GuideNS;

/// <summary>A list of conditions or commands of a guide.</summary>
[LuaVisible]
public sealed class StepParamData
{
    public List<ParamDataBase> step_param_list = [];

    public ParamDataBase[] GetParamList() => [.. step_param_list];

    internal StepParamData Clone() => new() { step_param_list = [.. step_param_list.Select(static data => data.Clone())] };

    internal static StepParamData Read(DataReader reader) =>
        new() { step_param_list = reader.ReadList(ParamDataBase.Size, ParamDataBase.Read) };

    internal void Write(BinaryWriter writer) => writer.WriteList(step_param_list, static (to, data) => data.writeFile(to));

    /// <param name="list">If null, the result is empty.</param>
    internal static StepParamData Read(XmlElement? list) => new()
    {
        step_param_list = [.. (list?.ChildNodes.OfType<XmlElement>() ?? []).Select(static element =>
            ParamDataBase.ReadXml(element, ConfigType.Guide))],
    };

    internal void Write(XmlElement list)
    {
        foreach (var data in step_param_list)
            data.writeToXML(list.AddChild("节点"), ConfigType.Guide);
    }
}
