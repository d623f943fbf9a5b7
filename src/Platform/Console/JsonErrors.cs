using System.Text.Json;

namespace Platform;

/// <summary>Formats errors of JSON files for people.</summary>
internal static class JsonErrors
{
    /// <summary>Returns a text such as "line 3: '}' is an invalid start of a value." Lines count from 1, as in editors.</summary>
    public static string Format(JsonException error) => $"line {error.LineNumber + 1}: {error.Message.Split(" LineNumber:")[0]}";
}
