/*
 * Reads typed fields and lists from JSON and wraps a ContentException with the field name or list
 * index on its way out, so nested reads add up to a path, while exceptions of other types pass
 * through unchanged.
 */
using System.Text.Json;

namespace Platform;

/// <summary>Reads fields of content files. Errors name the field.</summary>
internal static class JsonFields
{
    private static readonly ValueReader s_values = new(static (_, _) => null);

    public static T Read<T>(this JsonElement json, string name)
    {
        var value = json.Require(name);
        try
        {
            return s_values.Read<T>(value);
        }
        catch (ContentException error)
        {
            throw ContentException.Wrap(name, ".", error);
        }
    }

    /// <param name="name">The name of the list, for errors.</param>
    public static IEnumerable<T> ReadItems<T>(this JsonElement list, string name, Func<JsonElement, T> read)
    {
        // Runs at the call itself, even if the result is never enumerated.
        if (list.ValueKind != JsonValueKind.Array)
            throw new ContentException(name, "this is not a list [ … ]");

        // Select is lazy: items are read, and their errors thrown, during enumeration, and
        // enumerating twice reads them twice.
        return list.EnumerateArray().Select((item, index) =>
        {
            try
            {
                return read(item);
            }
            catch (ContentException error)
            {
                throw ContentException.Wrap($"{name}[{index}]", ".", error);
            }
        });
    }

    public static JsonElement Require(this JsonElement json, string name) =>
        json.ValueKind == JsonValueKind.Object && json.TryGetProperty(name, out var value)
            ? value
            : throw new ContentException("", $"there is no \"{name}\"");
}
