using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.GuideNS;

/// <summary>The start conditions and steps of a guide for new players.</summary>
[LuaVisible]
public sealed class GuideData : IPresentationData
{
    public int data_id;
    public string name = "默认名字";
    public StepParamData conditon_data = new();

    /// <summary>The steps by ID, in the order in which they were added.</summary>
    public OrderedDictionary<int, GuideStepData> stepDic = [];

    int IStoredRecord.Id
    {
        get => data_id;
        set => data_id = value;
    }

    string IPresentationData.Name
    {
        set => name = value;
    }

    public GuideStepData[] GetStepDataArray() => [.. stepDic.Values];

    void IStoredRecord.Read(DataReader reader)
    {
        data_id = reader.ReadInt32();
        name = reader.ReadString();
        conditon_data = StepParamData.Read(reader);
        ReplaceSteps(reader.ReadList(GuideStepData.Size, GuideStepData.Read));
    }

    void IStoredRecord.Write(BinaryWriter writer)
    {
        writer.Write(data_id);
        writer.WriteText(name);
        conditon_data.Write(writer);
        writer.WriteList(stepDic.Values, static (to, step) => step.Write(to));
    }

    void IStoredRecord.Read(XmlElement element)
    {
        data_id = XMLUtils.getNodeAttributeInt(element, "引导编号", 0);
        name = element.GetAttribute("引导名称");
        conditon_data = StepParamData.Read(element.GetRequired("激活条件"));
        ReplaceSteps(element.GetRequiredItems("引导步骤").Select(GuideStepData.Read));
    }

    void IStoredRecord.Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "引导编号", data_id);
        XMLUtils.setNodeAttributeStr(element, "引导名称", name);
        conditon_data.Write(element.AddChild("激活条件"));

        var steps = element.AddChild("引导步骤");
        foreach (var step in stepDic.Values)
            step.Write(steps.AddChild("单步"));
    }

    private void ReplaceSteps(IEnumerable<GuideStepData> steps)
    {
        stepDic.Clear();
        foreach (var step in steps)
            stepDic[step.step_id] = step;
    }
}
