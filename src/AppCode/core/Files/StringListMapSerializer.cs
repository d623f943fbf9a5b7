using System.Formats.Nrbf;
using System.Text;

namespace GameEngine.Utils;

/// <summary>Reads and writes a dictionary of string lists in .NET's binary serialization format (NRBF).</summary>
internal static class StringListMapSerializer
{
    private const string CoreLibraryName = "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
    private const string StringType = $"[System.String, {CoreLibraryName}]";
    private const string StringListType = $"System.Collections.Generic.List`1[{StringType}]";
    private const string TypeArguments = $"[{StringType},[{StringListType}, {CoreLibraryName}]]";
    private const string PairType = $"System.Collections.Generic.KeyValuePair`2{TypeArguments}";
    private const string ComparerType = $"System.Collections.Generic.GenericEqualityComparer`1[{StringType}]";

    /// <summary>Throws if the data isn't a dictionary of string lists.</summary>
    public static Dictionary<string, List<string>> Read(Stream stream)
    {
        var root = NrbfDecoder.DecodeClassRecord(stream, leaveOpen: true);
        if (!root.TypeNameMatches(typeof(Dictionary<string, List<string>>)))
            throw new InvalidDataException($"{root.TypeName.FullName} is not a dictionary of string lists.");

        var lists = new Dictionary<string, List<string>>();
        if (!root.HasMember("KeyValuePairs") || root.GetArrayRecord("KeyValuePairs") is not { } pairs)
            return lists;

        foreach (var pair in GetElements<SerializationRecord>(pairs, stream).Cast<ClassRecord>())
            lists.Add(pair.GetString("key")!, ReadList(pair.GetClassRecord("value"), stream));
        return lists;
    }

    /// <summary>Throws if the object isn't a dictionary of string lists.</summary>
    public static byte[] Write(object value)
    {
        var lists = value switch
        {
            Dictionary<string, List<string>> dictionary => dictionary,
            ILuaTable table => ToDictionary(table),
            _ => throw new NotSupportedException($"{value.GetType()} is not a dictionary of string lists."),
        };
        using var stream = new MemoryStream();
        new GraphWriter(new BinaryWriter(stream, Encoding.UTF8)).Write(lists);
        return stream.ToArray();
    }

    private static List<string> ReadList(ClassRecord? list, Stream stream)
    {
        if (list == null || !list.TypeNameMatches(typeof(List<string>)))
            throw new InvalidDataException("A value is not a list of strings.");

        var items = GetElements<string>(list.GetArrayRecord("_items"), stream);
        return [.. items.Take(list.GetInt32("_size")).Select(static item => item ?? "")];
    }

    private static T?[] GetElements<T>(ArrayRecord? record, Stream stream)
    {
        // Prevents huge allocations: a few bytes can declare any number of empty elements.
        if (record is not SZArrayRecord<T> array || array.Length > stream.Length)
            throw new InvalidDataException("A list is damaged.");
        return array.GetArray();
    }

    /// <summary>Scripts pass the dictionary as a table of tables.</summary>
    private static Dictionary<string, List<string>> ToDictionary(ILuaTable table) => table.Pairs().ToDictionary(
        static pair => (string)pair.Key,
        static pair => ((ILuaTable)pair.Value!).ToArray().Select(static text => (string)text!).ToList());

    private enum RecordKind : byte
    {
        Header = 0,
        ClassWithId = 1,
        SystemClass = 4,
        Text = 6,
        Array = 7,
        Reference = 9,
        End = 11,
        StringArray = 17,
    }

    private enum MemberKind : byte
    {
        Primitive = 0,
        Text = 1,
        SystemClass = 3,
        StringArray = 6,
    }

    /// <summary>Writes the object graph. Objects refer to each other by ID; the dictionary's ID is 1.</summary>
    private readonly struct GraphWriter(BinaryWriter output)
    {
        private const int Int32TypeCode = 8;
        private const int ComparerId = 2;
        private const int PairArrayId = 3;
        private const int FirstPairId = 4;

        public void Write(Dictionary<string, List<string>> lists)
        {
            BeginRecord(RecordKind.Header, 1);
            output.Write(-1);       // header ID, unused
            output.Write(1);        // format version 1.0
            output.Write(0);

            BeginClass(1, $"System.Collections.Generic.Dictionary`2{TypeArguments}",
                ("Version", MemberKind.Primitive, ""), ("Comparer", MemberKind.SystemClass, ComparerType),
                ("HashSize", MemberKind.Primitive, ""), ("KeyValuePairs", MemberKind.SystemClass, PairType + "[]"));
            output.Write(0);
            BeginRecord(RecordKind.Reference, ComparerId);
            output.Write(lists.Count);
            BeginRecord(RecordKind.Reference, PairArrayId);

            BeginClass(ComparerId, ComparerType);
            WritePairs(lists);
            output.Write((byte)RecordKind.End);
        }

        /// <summary>Each pair uses four IDs: for itself, its key, its list and the list's array.</summary>
        private void WritePairs(Dictionary<string, List<string>> lists)
        {
            BeginRecord(RecordKind.Array, PairArrayId);
            output.Write((byte)0);      // single-dimensional
            output.Write(1);            // rank
            output.Write(lists.Count);
            output.Write((byte)MemberKind.SystemClass);
            output.Write(PairType);

            var id = FirstPairId;
            foreach (var key in lists.Keys)
            {
                // Value types have negative IDs.
                if (id == FirstPairId)
                    BeginClass(-id, PairType, ("key", MemberKind.Text, ""), ("value", MemberKind.SystemClass, StringListType));
                else
                    BeginClassWithId(-id, -FirstPairId);
                WriteString(id + 1, key);
                BeginRecord(RecordKind.Reference, id + 2);
                id += 4;
            }

            var nextTextId = id;
            id = FirstPairId;
            foreach (var list in lists.Values)
            {
                if (id == FirstPairId)
                    BeginClass(id + 2, StringListType, ("_items", MemberKind.StringArray, ""),
                        ("_size", MemberKind.Primitive, ""), ("_version", MemberKind.Primitive, ""));
                else
                    BeginClassWithId(id + 2, FirstPairId + 2);
                BeginRecord(RecordKind.Reference, id + 3);
                output.Write(list.Count);
                output.Write(0);

                BeginRecord(RecordKind.StringArray, id + 3);
                output.Write(list.Count);
                foreach (var item in list)
                    WriteString(nextTextId++, item);
                id += 4;
            }
        }

        private void BeginClass(int id, string name, params ReadOnlySpan<(string Name, MemberKind Kind, string Type)> members)
        {
            BeginRecord(RecordKind.SystemClass, id);
            output.Write(name);
            output.Write(members.Length);
            foreach (var member in members)
                output.Write(member.Name);
            foreach (var member in members)
                output.Write((byte)member.Kind);
            foreach (var member in members)
            {
                if (member.Kind == MemberKind.Primitive)
                    output.Write((byte)Int32TypeCode);
                else if (member.Kind == MemberKind.SystemClass)
                    output.Write(member.Type);
            }
        }

        private void BeginClassWithId(int id, int metadataId)
        {
            BeginRecord(RecordKind.ClassWithId, id);
            output.Write(metadataId);
        }

        private void WriteString(int id, string text)
        {
            BeginRecord(RecordKind.Text, id);
            output.Write(text);
        }

        private void BeginRecord(RecordKind kind, int id)
        {
            output.Write((byte)kind);
            output.Write(id);
        }
    }
}
