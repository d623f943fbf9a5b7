using System.Xml;
using GameEngine.Utils;

namespace GameEngine.GameData;

// Reads and writes templates as binary data and XML.
public sealed partial class SLGForceData
{
    void IStoredRecord.Read(DataReader reader)
    {
        id = reader.ReadInt32();
        show_model = reader.ReadInt32();
        show_general_model = reader.ReadInt32();
        desc = reader.ReadString();
        max_group = ReadNumbers(reader, FORM_COUNT);
        model_type_count = reader.ReadCount(4);
        unit_count = ReadNumbers(reader, FORM_COUNT);
        model_id_arr = ReadNumbers(reader, model_type_count);
        unit_type_count = [.. model_id_arr.Select(_ => ReadNumbers(reader, FORM_COUNT))];
        forms = [.. unit_count.Select(count => ReadSlots(reader, count))];
    }

    void IStoredRecord.Write(BinaryWriter writer)
    {
        ThrowIfInconsistent();
        writer.Write(id);
        writer.Write(show_model);
        writer.Write(show_general_model);
        writer.WriteText(desc);
        WriteNumbers(writer, max_group);
        writer.Write(model_type_count);
        WriteNumbers(writer, unit_count);
        WriteNumbers(writer, model_id_arr);
        foreach (var row in unit_type_count)
            WriteNumbers(writer, row);
        foreach (var slot in forms.SelectMany(static slots => slots))
            slot.writeFile(writer);
    }

    void IStoredRecord.Read(XmlElement element)
    {
        id = XMLUtils.getNodeAttributeInt(element, "编号", 0);
        show_model = XMLUtils.getNodeAttributeInt(element, "展示模型", DefaultModelId);
        lv1_str = element.GetAttribute("lv1_str");
        lv2_str = element.GetAttribute("lv2_str");
        show_general_model = XMLUtils.getNodeAttributeInt(element, "展示将领模型", DefaultModelId);
        desc = element.GetAttribute("注释");
        unit_count = XMLUtils.getNodeAttributeIntList(element, "单位数量") ?? [];
        max_group = XMLUtils.getNodeAttributeIntList(element, "最大组别") ?? [];
        model_type_count = XMLUtils.getNodeAttributeInt(element, "兵种类型数量", 1);
        ReadUnitTypes(element);
        forms = [.. NODE_NAME.Select(name => (ForcePosData[])[.. element.ItemsOf(name).Select(static item =>
        {
            var slot = new ForcePosData();
            slot.readFromXML(item);
            return slot;
        })])];
    }

    void IStoredRecord.Write(XmlElement element)
    {
        XMLUtils.setNodeAttributeInt(element, "编号", id);
        XMLUtils.setNodeAttributeInt(element, "展示模型", show_model);
        XMLUtils.setNodeAttributeStr(element, "lv1_str", lv1_str);
        XMLUtils.setNodeAttributeStr(element, "lv2_str", lv2_str);
        XMLUtils.setNodeAttributeInt(element, "展示将领模型", show_general_model);
        XMLUtils.setNodeAttributeStr(element, "注释", desc);
        XMLUtils.setNodeAttributeIntList(element, "单位数量", unit_count);
        XMLUtils.setNodeAttributeIntList(element, "最大组别", max_group);
        XMLUtils.setNodeAttributeInt(element, "兵种类型数量", model_type_count);

        var types = element.AddChild("UnitInfo");
        for (var i = 0; i < model_type_count; i++)
        {
            var type = types.AddChild("NodeData");
            XMLUtils.setNodeAttributeInt(type, $"展示模型{i + 1}", model_id_arr[i]);
            XMLUtils.setNodeAttributeIntList(type, "数量", unit_type_count[i]);
        }

        for (var form = 0; form < FORM_COUNT; form++)
        {
            var slots = element.AddChild(NODE_NAME[form]);
            foreach (var slot in forms[form])
                slot.writeToXML(slots.AddChild("NodeData"));
        }
    }

    private void ReadUnitTypes(XmlElement element)
    {
        if (element["UnitInfo"] == null)
        {
            var row = new int[FORM_COUNT];
            Array.Fill(row, unit_count.FirstOrDefault());
            (model_id_arr, unit_type_count) = ([show_model], [row]);
            return;
        }

        var types = element.ItemsOf("UnitInfo").Take(model_type_count).ToArray();
        model_id_arr = [.. types.Select(static (type, i) => XMLUtils.getNodeAttributeInt(type, $"展示模型{i + 1}", DefaultModelId))];
        unit_type_count = [.. types.Select(static type => XMLUtils.getNodeAttributeIntList(type, "数量") ?? [])];
    }

    /// <summary>Throws if the lengths of the arrays don't match, because the file couldn't be read again.</summary>
    private void ThrowIfInconsistent()
    {
        var isConsistent = max_group.Length == FORM_COUNT && unit_count.Length == FORM_COUNT && forms.Count == FORM_COUNT
            && model_id_arr.Length == model_type_count && unit_type_count.Length == model_type_count
            && unit_type_count.All(static row => row.Length == FORM_COUNT)
            && forms.Zip(unit_count).All(static form => form.First.Length == form.Second + 1);
        if (!isConsistent)
            throw new InvalidDataException($"部队数据{id}的位置数量有误");
    }

    private static int[] ReadNumbers(DataReader reader, int count)
    {
        var numbers = new int[count];
        for (var i = 0; i < count; i++)
            numbers[i] = reader.ReadInt32();
        return numbers;
    }

    private static void WriteNumbers(BinaryWriter writer, int[] numbers)
    {
        foreach (var number in numbers)
            writer.Write(number);
    }

    private static ForcePosData[] ReadSlots(DataReader reader, int count)
    {
        if (count < 0 || count >= reader.Remaining / ForcePosData.Size)
            throw new InvalidDataException($"a formation of {count} units exceeds the end of the file");

        var slots = CreateSlots(count);
        foreach (var slot in slots)
            slot.readFile(reader);
        return slots;
    }
}
