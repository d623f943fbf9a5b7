using System.Xml;

namespace GameEngine.GameData;

/// <summary>
/// A condition or action of a story or guide: a type and its values, which only the scripts interpret. Each count is the length of its
/// array; an empty array is null.
/// </summary>
[LuaVisible]
public sealed class ParamDataBase
{
    /// <summary>Minimum size of a record, in bytes.</summary>
    internal const int Size = 16;

    /// <summary>The type that only has the parameters common to all records.</summary>
    internal const int BaseType = -1;

    /// <summary>
    /// Maximum nesting depth. The game's records have two or three levels; damaged or cyclic ones would overflow the stack.
    /// </summary>
    private const int MaxNestingDepth = 32;

    private const string TypeAttribute = "类型";

    public int param_type = BaseType;
    public int param_int_num;
    public int[]? param_int_array;
    public int param_string_num;
    public string[]? param_string_array;
    public int param_data_num;

    /// <summary>Records that are missing in an XML file are null.</summary>
    public ParamDataBase?[]? param_data_array;

    /// <summary>Creates a deep copy.</summary>
    internal ParamDataBase Clone()
    {
        ValidateDepth();
        return new ParamDataBase
        {
            param_type = param_type,
            param_int_num = param_int_num,
            param_int_array = param_int_num > 0 ? [.. param_int_array!] : null,
            param_string_num = param_string_num,
            param_string_array = param_string_num > 0 ? [.. param_string_array!] : null,
            param_data_num = param_data_num,
            param_data_array = param_data_num > 0 ? [.. param_data_array!.Select(static data => data?.Clone())] : null,
        };
    }

    internal void writeFile(BinaryWriter writer)
    {
        ValidateDepth();
        writer.Write(param_type);
        writer.Write(param_int_num);
        foreach (var number in param_int_array ?? [])
            writer.Write(number);

        writer.Write(param_string_num);
        foreach (var text in param_string_array ?? [])
            writer.WriteText(text);

        writer.Write(param_data_num);
        foreach (var data in param_data_array ?? [])
            (data ?? new ParamDataBase()).writeFile(writer);
    }

    internal void ReadFile(DataReader reader) => ReadFile(reader, 0);

    internal static ParamDataBase Read(DataReader reader) => Read(reader, 0);

    internal void writeToXML(XmlElement element, ConfigType config_type)
    {
        ValidateDepth();
        element.SetAttribute(TypeAttribute, ToolConfigHelper.instance.GetParamDataName(param_type, config_type));
        ToolConfigHelper.instance.WriteParamDataToXML(element, this, config_type);
    }

    internal void readFromXML(XmlElement element, ConfigType config_type)
    {
        param_type = ToolConfigHelper.instance.GetParamTypeByName(element.GetAttribute(TypeAttribute), config_type);
        ToolConfigHelper.instance.ReadParamDataFromXML(element, this, config_type);
    }

    internal static ParamDataBase ReadXml(XmlElement element, ConfigType configType)
    {
        var data = new ParamDataBase();
        data.readFromXML(element, configType);
        return data;
    }

    private void ReadFile(DataReader reader, int level)
    {
        ThrowIfTooDeep(level);
        param_type = reader.ReadInt32();
        param_int_array = ReadItems(reader, 4, static from => from.ReadInt32(), out param_int_num);
        param_string_array = ReadItems(reader, 1, static from => from.ReadString(), out param_string_num);
        param_data_array = ReadItems(reader, Size, from => Read(from, level + 1), out param_data_num);
    }

    private static void ThrowIfTooDeep(int level)
    {
        if (level > MaxNestingDepth)
            throw new InvalidDataException($"records are nested more than {MaxNestingDepth} levels deep");
    }

    private void ValidateDepth(int level = 0)
    {
        ThrowIfTooDeep(level);
        foreach (var data in param_data_array ?? [])
            data?.ValidateDepth(level + 1);
    }

    private static ParamDataBase Read(DataReader reader, int level)
    {
        var data = new ParamDataBase();
        data.ReadFile(reader, level);
        return data;
    }

    /// <summary>
    /// Reads a count and that many items. A negative count has no items, but is returned as it is, so it can be written again.
    /// </summary>
    private static T[]? ReadItems<T>(DataReader reader, int itemSize, Func<DataReader, T> readItem, out int count)
    {
        count = reader.ReadInt32();
        if (count < 1)
            return null;
        if (count > reader.Remaining / itemSize)
            throw new InvalidDataException($"a list of {count} values exceeds the end of the file");

        var items = new T[count];
        for (var i = 0; i < count; i++)
            items[i] = readItem(reader);
        return items;
    }
}
