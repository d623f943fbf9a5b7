/*
 * Writes the stream from front to back in one pass, so the order of the calls is the file format.
 * Objects, arrays and texts get increasing ids, and a reference may name an id whose record comes
 * later. WriteMap writes the map itself, its comparer, the array of pairs and finally the lists
 * that the pairs refer to. One instance serves one call of Write, because the last id and the
 * classes described so far belong to a single stream.
 */
using System.Text;

namespace ContentBuilder;

/// <summary>
/// Writes a map from text to lists of text in the published binary object format MS-NRBF, as a Dictionary of List objects
/// is stored.
/// </summary>
internal sealed class DependencyMap
{
    /// <summary>
    /// Only type arguments name this library. The outer class names go without it, because the
    /// record for a new class here implies the core library.
    /// </summary>
    private const string Library = "mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";
    private const string TextType = $"[System.String, {Library}]";
    private const string ListType = $"System.Collections.Generic.List`1[{TextType}]";
    private const string PairType = $"System.Collections.Generic.KeyValuePair`2[{TextType},[{ListType}, {Library}]]";
    private const string MapType = $"System.Collections.Generic.Dictionary`2[{TextType},[{ListType}, {Library}]]";
    private const string ComparerType = $"System.Collections.Generic.GenericEqualityComparer`1[{TextType}]";

    private const byte Int32Code = 8;

    private readonly MemoryStream _stream = new();
    /// <summary>
    /// Its little-endian numbers and length-prefixed UTF-8 texts are just what the format uses.
    /// </summary>
    private readonly BinaryWriter _writer;
    private readonly Dictionary<string, int> _described = [];
    private int _lastId;

    private DependencyMap() => _writer = new BinaryWriter(_stream, Encoding.UTF8);

    private enum Record : byte
    {
        Header = 0,
        ObjectOfKnownClass = 1,
        ObjectOfNewClass = 4,
        Text = 6,
        Array = 7,
        Reference = 9,
        End = 11,
        TextArray = 17,
    }

    /// <summary>
    /// The kind decides what a class description adds for a member, and which value must follow in
    /// each object.
    /// </summary>
    private enum Member : byte
    {
        Number = 0,
        Text = 1,
        Object = 3,
        TextArray = 6,
    }

    public static byte[] Write(IReadOnlyDictionary<string, string[]> map)
    {
        var writer = new DependencyMap();
        writer.WriteMap(map);
        return writer._stream.ToArray();
    }

    private void WriteMap(IReadOnlyDictionary<string, string[]> map)
    {
        var (mapId, comparer, pairs) = (++_lastId, ++_lastId, ++_lastId);
        Begin(Record.Header, mapId, -1, 1, 0);

        BeginObject(mapId, MapType, ("Version", Member.Number, ""), ("Comparer", Member.Object, ComparerType),
            ("HashSize", Member.Number, ""), ("KeyValuePairs", Member.Object, PairType + "[]"));
        // These four values match the members above in number and order. An empty map gets a hash
        // size of 0 and an array without pairs.
        _writer.Write(0);
        Begin(Record.Reference, comparer);
        _writer.Write(map.Count);
        Begin(Record.Reference, pairs);

        BeginObject(comparer, ComparerType);
        BeginPairs(pairs, map.Count);
        // The array must be followed directly by its pairs, so the lists wait until all pairs are
        // written. With a single entry, the pair is 4, its key 5 and its list 6.
        var lists = new List<(int Id, string[] Values)>();
        foreach (var (key, values) in map)
        {
            BeginObject(++_lastId, PairType, ("key", Member.Text, ""), ("value", Member.Object, ListType));
            WriteText(key);
            lists.Add((++_lastId, values));
            Begin(Record.Reference, _lastId);
        }

        foreach (var (id, values) in lists)
            WriteList(id, values);
        Begin(Record.End);
    }

    private void WriteList(int id, string[] values)
    {
        var items = ++_lastId;
        BeginObject(id, ListType, ("_items", Member.TextArray, ""), ("_size", Member.Number, ""), ("_version", Member.Number, ""));
        Begin(Record.Reference, items);
        // The size equals the length of the array below, so the list has no spare slots.
        _writer.Write(values.Length);
        _writer.Write(0);

        Begin(Record.TextArray, items, values.Length);
        foreach (var value in values)
            WriteText(value);
    }

    private void WriteText(string text)
    {
        // A repeated text is written again under a new id, not as a reference.
        Begin(Record.Text, ++_lastId);
        _writer.Write(text);
    }

    private void Begin(Record record, params ReadOnlySpan<int> numbers)
    {
        _writer.Write((byte)record);
        foreach (var number in numbers)
            _writer.Write(number);
    }

    /// <summary>Begins an array of one dimension.</summary>
    private void BeginPairs(int id, int count)
    {
        Begin(Record.Array, id);
        _writer.Write((byte)0);
        _writer.Write(1);
        _writer.Write(count);
        _writer.Write((byte)Member.Object);
        _writer.Write(PairType);
    }

    /// <summary>Begins an object, whose members' values follow. The first one of a class describes it for the others.</summary>
    private void BeginObject(int id, string type, params ReadOnlySpan<(string Name, Member Kind, string Type)> members)
    {
        // For a known class, only the id of its first object is written, so later calls must pass
        // the same members. The second pair, for example, points to 4.
        if (!_described.TryAdd(type, id))
        {
            Begin(Record.ObjectOfKnownClass, id, _described[type]);
            return;
        }

        Begin(Record.ObjectOfNewClass, id);
        _writer.Write(type);
        _writer.Write(members.Length);
        foreach (var member in members)
            _writer.Write(member.Name);
        foreach (var member in members)
            _writer.Write((byte)member.Kind);
        // These details come after all the kinds. Texts and text arrays have none.
        foreach (var member in members)
        {
            if (member.Kind == Member.Number)
                _writer.Write(Int32Code);
            else if (member.Kind == Member.Object)
                _writer.Write(member.Type);
        }
    }
}
