using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.StoryNS;

/// <summary>An action at a certain time of a story. Times are in milliseconds from the story's start.</summary>
[LuaVisible]
public sealed class StoryNodeData
{
    /// <summary>Minimum size of a node in a file, in bytes.</summary>
    internal const int Size = 8 + ParamDataBase.Size;

    private const float MillisecondsPerSecond = 1000;

    /// <summary>Step of the story editor's time grid, in milliseconds.</summary>
    public static int NODE_UNIT_TIME = 250;

    /// <summary>The most recently assigned ID.</summary>
    public static int UNI_ID;

    public int start_time;

    /// <summary>The duration.</summary>
    public int last_time;

    /// <summary>Start time in seconds. Only set when the story editor's XML file is loaded, like <see cref="last_float_time"/>.</summary>
    public float start_float_time;

    public float last_float_time;

    /// <summary>Unique while the game is running.</summary>
    public int uni_id = GetUniId();

    private ParamDataBase _action = new();

    public int end_time
    {
        get => start_time + last_time;
        set => last_time = value - start_time;
    }

    public float end_float_time
    {
        get => start_float_time + last_float_time;
        set => last_float_time = value - start_float_time;
    }

    public static int GetUniId() => ++UNI_ID;

    public ParamDataBase GetActionData() => _action;

    /// <summary>Stores a copy.</summary>
    public void SetActionData(ParamDataBase action) => _action = action.Clone();

    public bool isEqual(StoryNodeData? other) => uni_id == other?.uni_id;

    internal static StoryNodeData Read(DataReader reader) => new()
    {
        start_time = reader.ReadInt32(),
        last_time = reader.ReadInt32(),
        _action = ParamDataBase.Read(reader),
    };

    internal void Write(BinaryWriter writer)
    {
        writer.Write(start_time);
        writer.Write(last_time);
        _action.writeFile(writer);
    }

    internal static StoryNodeData Read(XmlElement element)
    {
        var start = XMLUtils.getNodeAttributeInt(element, "开始时间", 0);
        var last = XMLUtils.getNodeAttributeInt(element, "持续时间", 0);
        return new StoryNodeData
        {
            start_time = start,
            last_time = last,
            start_float_time = start / MillisecondsPerSecond,
            last_float_time = last / MillisecondsPerSecond,
            _action = ParamDataBase.ReadXml(element.GetRequired("Action"), ConfigType.Story),
        };
    }

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "开始时间", start_time);
        XMLUtils.setNodeAttributeInt(element, "持续时间", last_time);
        _action.writeToXML(element.AddChild("Action"), ConfigType.Story);
    }
}
