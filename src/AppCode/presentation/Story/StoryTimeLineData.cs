using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.StoryNS;

/// <summary>A timeline of a story. The last node in the list must also end last, because it determines the story's duration.</summary>
[LuaVisible]
public sealed class StoryTimeLineData
{
    /// <summary>Minimum size of a timeline in a file, in bytes.</summary>
    internal const int Size = 9;

    public int tl_order;
    public string tl_desc = "";

    // Only scripts use the type and its parameter, and only the story editor's XML file stores them.
    public int tl_type;
    public int tl_type_param = 1;

    public List<StoryNodeData> node_list = [];

    internal StoryTimeLineData()
    {
    }

    public StoryNodeData[] GetNodeList() => [.. node_list];

    internal static StoryTimeLineData Read(DataReader reader) => new()
    {
        tl_order = reader.ReadInt32(),
        tl_desc = reader.ReadString(),
        node_list = reader.ReadList(StoryNodeData.Size, StoryNodeData.Read),
    };

    internal void Write(BinaryWriter writer)
    {
        writer.Write(tl_order);
        writer.WriteText(tl_desc);
        writer.WriteList(node_list, static (to, node) => node.Write(to));
    }

    internal static StoryTimeLineData Read(XmlElement element) => new()
    {
        tl_order = XMLUtils.getNodeAttributeInt(element, "时间轴编号", 0),
        tl_desc = element.GetAttribute("时间轴名称"),
        tl_type = XMLUtils.getNodeAttributeInt(element, "时间轴类型", 0),
        tl_type_param = XMLUtils.getNodeAttributeInt(element, "时间轴类型参数", 0),
        node_list = [.. element.GetRequiredItems("StoryNodeList").Select(StoryNodeData.Read)],
    };

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "时间轴编号", tl_order);
        XMLUtils.setNodeAttributeStr(element, "时间轴名称", tl_desc);
        XMLUtils.setNodeAttributeInt(element, "时间轴类型", tl_type);
        XMLUtils.setNodeAttributeInt(element, "时间轴类型参数", tl_type_param);

        var nodes = element.AddChild("StoryNodeList");
        foreach (var node in node_list)
            node.Write(nodes.AddChild("StoryNode"));
    }
}
