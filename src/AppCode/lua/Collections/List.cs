/*
 * Gives scripts the members of IList on arrays and lists for which LuaTypes.FindNearestId finds no
 * registered type. Values to store or search for pass through CollectionItemConverter first,
 * because a number from a script can arrive as a double.
 */
using System.Collections;

namespace LuaInterface;

/// <summary>Members that scripts can use on arrays and lists. Indices start at 0, as in C#.</summary>
[LuaVisible]
internal static class List
{
    public static int get_Count(IList list) => list.Count;

    public static int get_Length(IList list) => list.Count;

    public static object? get_Item(IList list, int index) => list[index];

    public static void set_Item(IList list, int index, object? value) => list[index] = CollectionItemConverter.ConvertItem(list, value);

    /// <summary>
    /// An array has a fixed size, so this throws NotSupportedException for one, as do Insert,
    /// Remove and RemoveAt.
    /// </summary>
    public static void Add(IList list, object? value) => list.Add(CollectionItemConverter.ConvertItem(list, value));

    public static void Insert(IList list, int index, object? value) => list.Insert(index, CollectionItemConverter.ConvertItem(list, value));

    public static void Remove(IList list, object? value) => list.Remove(CollectionItemConverter.ConvertItem(list, value));

    public static void RemoveAt(IList list, int index) => list.RemoveAt(index);

    /// <summary>
    /// Without the conversion, 3.0 would not match the 3 in a List&lt;int&gt;.
    /// </summary>
    public static int IndexOf(IList list, object? value) => list.IndexOf(CollectionItemConverter.ConvertItem(list, value));

    public static bool Contains(IList list, object? value) => list.Contains(CollectionItemConverter.ConvertItem(list, value));

    /// <summary>
    /// An array keeps its length here; its elements are reset to their default value.
    /// </summary>
    public static void Clear(IList list) => list.Clear();

    public static LuaSequence ToTable(IList list) => new(list);

    /// <summary>Converts a byte array to a Lua string.</summary>
    public static LuaByteBuffer ToBytes(byte[] bytes) => new(bytes);
}
