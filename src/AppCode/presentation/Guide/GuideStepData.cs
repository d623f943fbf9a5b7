using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.GuideNS;

/// <summary>A step of a guide: the conditions that start, end and interrupt it, and the commands to run in each case.</summary>
[LuaVisible]
public sealed class GuideStepData
{
    /// <summary>Minimum size of a step in a file, in bytes.</summary>
    internal const int Size = 29;

    public int step_id;
    public string desc = "";
    public StepParamData begin_conditon_data = new();
    public StepParamData begin_commond_data = new();
    public StepParamData end_conditon_data = new();
    public StepParamData end_commond_data = new();
    public StepParamData break_conditon_data = new();
    public StepParamData break_commond_data = new();

    public GuideStepData Clone() => new()
    {
        step_id = step_id,
        desc = desc,
        begin_conditon_data = begin_conditon_data.Clone(),
        begin_commond_data = begin_commond_data.Clone(),
        end_conditon_data = end_conditon_data.Clone(),
        end_commond_data = end_commond_data.Clone(),
        break_conditon_data = break_conditon_data.Clone(),
        break_commond_data = break_commond_data.Clone(),
    };

    internal static GuideStepData Read(DataReader reader) => new()
    {
        step_id = reader.ReadInt32(),
        desc = reader.ReadString(),
        begin_conditon_data = StepParamData.Read(reader),
        begin_commond_data = StepParamData.Read(reader),
        end_conditon_data = StepParamData.Read(reader),
        end_commond_data = StepParamData.Read(reader),
        break_conditon_data = StepParamData.Read(reader),
        break_commond_data = StepParamData.Read(reader),
    };

    internal void Write(BinaryWriter writer)
    {
        writer.Write(step_id);
        writer.WriteText(desc);
        begin_conditon_data.Write(writer);
        begin_commond_data.Write(writer);
        end_conditon_data.Write(writer);
        end_commond_data.Write(writer);
        break_conditon_data.Write(writer);
        break_commond_data.Write(writer);
    }

    internal static GuideStepData Read(XmlElement element) => new()
    {
        step_id = XMLUtils.getNodeAttributeInt(element, "步骤编号", 0),
        desc = element.GetAttribute("步骤说明"),
        begin_conditon_data = StepParamData.Read(element.GetRequired("起始条件")),
        begin_commond_data = StepParamData.Read(element.GetRequired("起始执行")),
        end_conditon_data = StepParamData.Read(element.GetRequired("结束条件")),
        end_commond_data = StepParamData.Read(element.GetRequired("结束执行")),
        break_conditon_data = StepParamData.Read(element["中断条件"]),
        break_commond_data = StepParamData.Read(element["中断执行"]),
    };

    internal void Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "步骤编号", step_id);
        XMLUtils.setNodeAttributeStr(element, "步骤说明", desc);
        begin_conditon_data.Write(element.AddChild("起始条件"));
        begin_commond_data.Write(element.AddChild("起始执行"));
        end_conditon_data.Write(element.AddChild("结束条件"));
        end_commond_data.Write(element.AddChild("结束执行"));
        break_conditon_data.Write(element.AddChild("中断条件"));
        break_commond_data.Write(element.AddChild("中断执行"));
    }
}
