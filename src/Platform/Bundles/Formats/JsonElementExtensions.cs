using System.Text.Json;

namespace Platform;

/// <summary>Reads fields of content files. Errors name the field.</summary>
internal static class JsonElementExtensions
{
    private static readonly ValueReader s_valueReader = new(static (_, _) => null);

    public static T ReadField<T>(this JsonElement json, string fieldName)
    {
        var value = json.GetRequiredField(fieldName);
        try
        {
            return s_valueReader.Read<T>(value);
        }
        catch (ContentException error)
        {
            throw ContentException.Wrap(fieldName, ".", error);
        }
    }

    /// <param name="listName">For error messages.</param>
    public static IEnumerable<T> ReadItems<T>(this JsonElement list, string listName, Func<JsonElement, T> readItem)
    {
        if (list.ValueKind != JsonValueKind.Array)
            throw new ContentException(listName, "this is not a list [ … ]");

        return list.EnumerateArray().Select((item, index) =>
        {
            try
            {
                return readItem(item);
            }
            catch (ContentException error)
            {
                throw ContentException.Wrap($"{listName}[{index}]", ".", error);
            }
        });
    }

    public static JsonElement GetRequiredField(this JsonElement json, string fieldName) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(fieldName, out var value)
            ? value
            : throw new ContentException("", $"there is no \"{fieldName}\"");
}
