/*
 * Turns JSON into typed values through one shared ValueReader and adds the place of a value to the
 * errors it causes. Methods that know a field name or an index run their work inside ReadAt, which
 * wraps an exception with that one step of the location. Nested reads wrap it repeatedly: a bad
 * time in the second event gets "time" first and then "events[1]".
 */
using System.Text.Json;

namespace Platform;

/// <summary>Reads values of content files. Errors name the field.</summary>
internal static class JsonElementExtensions
{
    /// <summary>
    /// This finder returns null for every name, so no assets can be looked up here. MaterialFormat
    /// creates a reader with a real finder.
    /// </summary>
    private static readonly ValueReader s_valueReader = new(static (_, _) => null);

    public static T Read<T>(this JsonElement json) => s_valueReader.Read<T>(json);

    public static T Read<T>(this JsonProperty field) => ReadAt(field.Name, () => field.Value.Read<T>());

    public static T ReadField<T>(this JsonElement json, string fieldName)
    {
        // Stays outside ReadAt, because the error for a missing field already has the name in its
        // message.
        var value = json.GetRequiredField(fieldName);
        return ReadAt(fieldName, () => value.Read<T>());
    }

    /// <param name="listName">For error messages.</param>
    public static IEnumerable<T> ReadItems<T>(this JsonElement list, string listName, Func<JsonElement, T> readItem) =>
        list.ValueKind == JsonValueKind.Array
            ? list.EnumerateArray().Select((item, index) => ReadAt($"{listName}[{index}]", () => readItem(item)))
            : throw new ContentException(listName, "this is not a list [ … ]");

    /// <param name="objectName">For error messages.</param>
    public static IEnumerable<T> ReadMembers<T>(this JsonElement json, string objectName, Func<JsonProperty, T> readMember) =>
        json.ValueKind == JsonValueKind.Object
            ? json.EnumerateObject().Select(member => ReadAt($"{objectName}.{member.Name}", () => readMember(member)))
            : throw new ContentException(objectName, "this is not an object { … }");

    public static JsonElement GetRequiredField(this JsonElement json, string fieldName) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(fieldName, out var value)
            ? value
            : throw new ContentException("", $"there is no \"{fieldName}\"");

    /// <summary>
    /// ReadItems and ReadMembers call this from a lazy Select, so errors in their elements appear
    /// only while the caller enumerates.
    /// </summary>
    private static T ReadAt<T>(string location, Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception error)
        {
            throw ContentException.Wrap(location, ".", error);
        }
    }
}
