using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.StoryNS;

/// <summary>A cutscene: the actions at its start, and timelines with further actions. Times are in milliseconds.</summary>
[LuaVisible]
public sealed class StoryData : IPresentationData
{
    private const int MinDuration = 2000;

    public int data_id;
    public string name = "默认名字";
    public int scene_id = 1;
    public int story_time = 30000;
    public List<StoryNodeData> initNodeList = [];
    public List<StoryTimeLineData> timeLineList = [];

    int IStoredRecord.Id
    {
        get => data_id;
        set => data_id = value;
    }

    string IPresentationData.Name
    {
        set => name = value;
    }

    public StoryNodeData[] GetInitNodeList() => [.. initNodeList];

    public StoryTimeLineData[] GetTimeLineList() => [.. timeLineList];

    /// <summary>Sets the action of a node to a copy of the given one.</summary>
    /// <param name="timeline">Index of the timeline. Like the node's index, it starts at 0.</param>
    public void SetActionData(int timeline, int node, ParamDataBase action) =>
        timeLineList[timeline].node_list[node].SetActionData(action);

    /// <summary>Returns the time at which the last node of any timeline ends, but at least two seconds.</summary>
    public int GetStoryRealTime()
    {
        var time = MinDuration;
        foreach (var timeline in timeLineList)
        {
            if (timeline.node_list.Count > 0)
                time = Math.Max(time, timeline.node_list[^1].end_time);
        }

        return time;
    }

    void IStoredRecord.Read(DataReader reader)
    {
        data_id = reader.ReadInt32();
        name = reader.ReadString();
        scene_id = reader.ReadInt32();
        story_time = reader.ReadInt32();
        initNodeList = reader.ReadList(StoryNodeData.Size, StoryNodeData.Read);
        timeLineList = reader.ReadList(StoryTimeLineData.Size, StoryTimeLineData.Read);
    }

    void IStoredRecord.Write(BinaryWriter writer)
    {
        writer.Write(data_id);
        writer.WriteText(name);
        writer.Write(scene_id);
        writer.Write(story_time);
        writer.WriteList(initNodeList, static (to, node) => node.Write(to));
        writer.WriteList(timeLineList, static (to, timeline) => timeline.Write(to));
    }

    void IStoredRecord.Read(XmlElement element)
    {
        data_id = XMLUtils.getNodeAttributeInt(element, "剧情编号", 0);
        name = element.GetAttribute("剧情名称");
        scene_id = XMLUtils.getNodeAttributeInt(element, "剧情场景", 0);
        story_time = XMLUtils.getNodeAttributeInt(element, "剧情时间", 0);
        initNodeList = [.. element.GetRequiredItems("InitNodeList").Select(StoryNodeData.Read)];
        timeLineList = [.. element.GetRequiredItems("TimelineList").Select(StoryTimeLineData.Read)];
    }

    void IStoredRecord.Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "剧情编号", data_id);
        XMLUtils.setNodeAttributeStr(element, "剧情名称", name);
        XMLUtils.setNodeAttributeInt(element, "剧情场景", scene_id);
        XMLUtils.setNodeAttributeInt(element, "剧情时间", story_time);

        var nodes = element.AddChild("InitNodeList");
        foreach (var node in initNodeList)
            node.Write(nodes.AddChild("InitNode"));

        var timelines = element.AddChild("TimelineList");
        foreach (var timeline in timeLineList)
            timeline.Write(timelines.AddChild("Timeline"));
    }
}
