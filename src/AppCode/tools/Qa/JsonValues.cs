using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Test;

/// <summary>
/// Turns plain values into JSON and back. Numbers with a fraction keep it even when it is 0, and all but plain signs are
/// escaped.
/// </summary>
internal static class JsonValues
{
    /// <summary>Texts, numbers, flags and lists; none for anything else.</summary>
    public static object? Read(JsonElement value) => value.ValueKind switch
    {
        JsonValueKind.String => value.GetString(),
        JsonValueKind.True => true,
        JsonValueKind.False => false,
        JsonValueKind.Number when value.TryGetInt32(out var number) => number,
        JsonValueKind.Number when value.TryGetInt64(out var number) => number,
        JsonValueKind.Number when double.IsFinite(value.GetDouble()) => value.GetDouble(),
        JsonValueKind.Array => value.EnumerateArray().Select(Read).ToList(),
        _ => null,
    };

    public static void Write(StringBuilder text, object? value)
    {
        switch (value)
        {
            case null:
                text.Append("null");
                break;
            case bool flag:
                text.Append(flag ? "true" : "false");
                break;
            case int or long:
                text.Append(CultureInfo.InvariantCulture, $"{value}");
                break;
            case float number:
                WriteNumber(text, double.Parse(number.ToString(CultureInfo.InvariantCulture), CultureInfo.InvariantCulture));
                break;
            case double number:
                WriteNumber(text, number);
                break;
            case IDictionary table:
                WriteTable(text, table);
                break;
            case IEnumerable list and not string:
                WriteList(text, list);
                break;
            default:
                WriteText(text, value.ToString()!);
                break;
        }
    }

    private static void WriteNumber(StringBuilder text, double number)
    {
        if (!double.IsFinite(number))
            throw new ArgumentException($"{number} is no number that can be written.");

        var digits = number.ToString("R", CultureInfo.InvariantCulture);
        text.Append(digits);
        if (!digits.AsSpan().ContainsAny('.', 'E'))
            text.Append(".0");
    }

    private static void WriteTable(StringBuilder text, IDictionary table)
    {
        var separator = '{';
        foreach (DictionaryEntry entry in table)
        {
            text.Append(separator);
            separator = ',';
            WriteText(text, entry.Key.ToString()!);
            text.Append(':');
            Write(text, entry.Value);
        }

        text.Append(separator == ',' ? "}" : "{}");
    }

    private static void WriteList(StringBuilder text, IEnumerable list)
    {
        var separator = '[';
        foreach (var item in list)
        {
            text.Append(separator);
            separator = ',';
            Write(text, item);
        }

        text.Append(separator == ',' ? "]" : "[]");
    }

    private static void WriteText(StringBuilder text, string value)
    {
        text.Append('"');
        foreach (var sign in value)
        {
            if (sign is '"' or '\\')
                text.Append('\\').Append(sign);
            else if (sign is >= ' ' and <= '~')
                text.Append(sign);
            else
                text.Append(CultureInfo.InvariantCulture, $"\\u{(int)sign:X4}");
        }

        text.Append('"');
    }
}
