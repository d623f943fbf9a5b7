using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.CharaSLG;

/// <summary>A clip of a unit model, which is baked into frames that a shader plays.</summary>
public sealed class SLGAniData
{
    /// <summary>The default frames per second. <see cref="GetSpeedForDuration"/> assumes it for every clip.</summary>
    public const int ANI_FRAME_COUNT = 24;

    /// <summary>The minimum size of a clip in a file, in bytes.</summary>
    internal const int Size = 39;

    public string name = "";

    /// <summary>The number of frames.</summary>
    public int frame;

    public int fps;

    /// <summary>The index of the clip's first frame among all frames of the model.</summary>
    public int start_index;

    // The shader decodes the baked vertices: position = startVec + stepVec × stored value.
    public Vector3 startVec;
    public Vector3 stepVec;
    public bool is_loop;

    /// <summary>Whether the clip holds its last frame. A clip that neither loops nor holds is followed by another one.</summary>
    public bool is_stay;

    internal bool CanEnd => !is_loop && !is_stay;

    /// <summary>The playback speed at which the clip lasts the given number of seconds, but at least 1.</summary>
    public float GetSpeedForDuration(float seconds) => Math.Max(frame / (float)ANI_FRAME_COUNT / seconds, 1);

    internal static SLGAniData Read(DataReader reader) => new()
    {
        name = reader.ReadString(),
        frame = reader.ReadInt32(),
        start_index = reader.ReadInt32(),
        startVec = reader.ReadVector3(),
        stepVec = reader.ReadVector3(),
        is_loop = reader.ReadBoolean(),
        is_stay = reader.ReadBoolean(),
        fps = reader.ReadInt32(),
    };

    internal void Write(BinaryWriter writer)
    {
        writer.WriteText(name);
        writer.Write(frame);
        writer.Write(start_index);
        writer.Write(startVec);
        writer.Write(stepVec);
        writer.Write(is_loop);
        writer.Write(is_stay);
        writer.Write(fps);
    }

    internal static SLGAniData Read(XmlElement element) => new()
    {
        name = element.GetAttribute("动作名称"),
        frame = XMLUtils.getNodeAttributeInt(element, "动作帧数", 0),
        fps = XMLUtils.getNodeAttributeInt(element, "fps", ANI_FRAME_COUNT),
        start_index = XMLUtils.getNodeAttributeInt(element, "偏移帧数", 0),
        startVec = XMLUtils.getNodeAttributeVector3(element, "起始顶点", Vector3.Zero),
        stepVec = XMLUtils.getNodeAttributeVector3(element, "顶点步长", Vector3.Zero),
        is_loop = XMLUtils.getNodeAttributeBool(element, "是否循环", false),
        is_stay = XMLUtils.getNodeAttributeBool(element, "是否保持", false),
    };

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeStr(element, "动作名称", name);
        XMLUtils.setNodeAttributeInt(element, "动作帧数", frame);
        XMLUtils.setNodeAttributeInt(element, "fps", fps);
        XMLUtils.setNodeAttributeInt(element, "偏移帧数", start_index);
        XMLUtils.setNodeAttributeVector3(element, "起始顶点", startVec);
        XMLUtils.setNodeAttributeVector3(element, "顶点步长", stepVec);
        XMLUtils.setNodeAttributeBool(element, "是否循环", is_loop);
        XMLUtils.setNodeAttributeBool(element, "是否保持", is_stay);
    }
}
