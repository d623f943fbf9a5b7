using System.Formats.Nrbf;

namespace GameEngine.Utils;

/// <summary>A dictionary of string lists in the binary format for object graphs, MS-NRBF.</summary>
internal static partial class TextListsFormat
{
    /// <summary>Throws if the data isn't a dictionary of string lists.</summary>
    public static Dictionary<string, List<string>> Read(Stream stream)
    {
        var root = NrbfDecoder.DecodeClassRecord(stream, leaveOpen: true);
        if (!root.TypeNameMatches(typeof(Dictionary<string, List<string>>)))
            throw new InvalidDataException($"{root.TypeName.FullName} is not a dictionary of text lists.");

        var lists = new Dictionary<string, List<string>>();
        if (!root.HasMember("KeyValuePairs") || root.GetArrayRecord("KeyValuePairs") is not { } pairs)
            return lists;

        foreach (var pair in Elements<SerializationRecord>(pairs, stream).Cast<ClassRecord>())
            lists.Add(pair.GetString("key")!, ReadList(pair.GetClassRecord("value"), stream));
        return lists;
    }

    private static List<string> ReadList(ClassRecord? list, Stream stream)
    {
        if (list == null || !list.TypeNameMatches(typeof(List<string>)))
            throw new InvalidDataException("A value is not a list of texts.");

        var items = Elements<string>(list.GetArrayRecord("_items"), stream);
        return [.. items.Take(list.GetInt32("_size")).Select(static item => item ?? "")];
    }

    private static T?[] Elements<T>(ArrayRecord? record, Stream stream)
    {
        // Prevents huge allocations: a few bytes can declare any number of empty elements.
        if (record is not SZArrayRecord<T> array || array.Length > stream.Length)
            throw new InvalidDataException("A list is damaged.");
        return array.GetArray();
    }
}
