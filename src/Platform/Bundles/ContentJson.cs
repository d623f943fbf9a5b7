using System.Text.Json;

namespace Platform;

/// <summary>Reads the JSON of content files.</summary>
public static class ContentJson
{
    private static readonly JsonDocumentOptions s_options = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
        MaxDepth = 200,
    };

    /// <exception cref="JsonException">The file doesn't fit the type. The message starts with the field.</exception>
    public static T Deserialize<T>(byte[] bytes, JsonSerializerOptions options)
    {
        var json = Parse(bytes);
        try
        {
            // Written again, the text has no comments and trailing commas, so the options needn't allow them.
            return JsonSerializer.Deserialize<T>(JsonSerializer.SerializeToUtf8Bytes(json), options)!;
        }
        catch (JsonException error)
        {
            throw CreateError(error.Path, error.Message.Split(" Path: ")[0]);
        }
    }

    /// <summary>Parses a file without null: values that aren't set are left out, so no format has to handle it.</summary>
    /// <param name="nullableField">A field that may contain null.</param>
    internal static JsonElement Parse(byte[] bytes, string? nullableField = null)
    {
        // Some editors write a byte order mark.
        var text = bytes.AsMemory(bytes.AsSpan().StartsWith("\uFEFF"u8) ? 3 : 0);
        JsonElement json;
        try
        {
            json = JsonDocument.Parse(text, s_options).RootElement;
        }
        catch (JsonException error)
        {
            throw new JsonException(JsonErrors.Format(error), error);
        }

        // Hardly any file contains null, so this keeps the start of the game fast.
        if (text.Span.IndexOf("null"u8) < 0)
            return json;

        return FindNull(json, nullableField) is { } location ? throw CreateError(location, "null is not allowed") : json;
    }

    /// <param name="location">Such as "$.events[0].path" or ".events[0].path".</param>
    private static JsonException CreateError(string? location, string reason) =>
        new($"{location?.TrimStart('$', '.')}: {reason}".TrimStart(':', ' '));

    /// <summary>Returns the location of the first null, such as ".events[0].path".</summary>
    private static string? FindNull(JsonElement json, string? nullableField) => json.ValueKind switch
    {
        JsonValueKind.Null => "",
        JsonValueKind.Object => json.EnumerateObject()
            .Where(field => field.Name != nullableField)
            .Select(field => FindNull(field.Value, nullableField) is { } rest ? $".{field.Name}{rest}" : null)
            .OfType<string>().FirstOrDefault(),
        JsonValueKind.Array => json.EnumerateArray()
            .Select((item, index) => FindNull(item, nullableField) is { } rest ? $"[{index}]{rest}" : null)
            .OfType<string>().FirstOrDefault(),
        _ => null,
    };
}
