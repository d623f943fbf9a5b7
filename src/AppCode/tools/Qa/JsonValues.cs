using System.Buffers;
using System.Collections;
using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Test;

/// <summary>
/// Reads and writes JSON values. Objects can only be written, as lists of names and values. Floating-point numbers always get a fraction or
/// an exponent, and all characters except printable ASCII are escaped.
/// </summary>
internal static class JsonValues
{
    private const int MaxNumberLength = 32;

    private static readonly SearchValues<char> s_unescapedCharacters =
        SearchValues.Create([.. Enumerable.Range(' ', '~' - ' ' + 1).Select(static code => (char)code).Except("\"\\")]);

    /// <summary>Returns a string, number, Boolean or list. All other values become null.</summary>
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
                WriteNumber(text, number);
                break;
            case double number:
                WriteNumber(text, number);
                break;
            case IEnumerable<(string Name, object? Value)> fields:
                WriteObject(text, fields);
                break;
            case IEnumerable list and not string:
                WriteArray(text, list);
                break;
            default:
                WriteString(text, value.ToString()!);
                break;
        }
    }

    private static void WriteNumber(StringBuilder text, float number)
    {
        // Format floats directly, because 0.1f would become 0.10000000149011612 as a double. Only convert floats that would get an
        // exponent, because doubles can write larger numbers without one.
        Span<char> digits = stackalloc char[MaxNumberLength];
        number.TryFormat(digits, out var length, provider: CultureInfo.InvariantCulture);
        if (float.IsFinite(number) && !digits[..length].Contains('E'))
            WriteDigits(text, digits[..length]);
        else
            WriteNumber(text, double.Parse(digits[..length], CultureInfo.InvariantCulture));
    }

    private static void WriteNumber(StringBuilder text, double number)
    {
        if (!double.IsFinite(number))
            throw new ArgumentException($"JSON can't represent {number}.");

        Span<char> digits = stackalloc char[MaxNumberLength];
        number.TryFormat(digits, out var length, provider: CultureInfo.InvariantCulture);
        WriteDigits(text, digits[..length]);
    }

    private static void WriteDigits(StringBuilder text, ReadOnlySpan<char> digits)
    {
        text.Append(digits);
        if (!digits.ContainsAny('.', 'E'))
            text.Append(".0");
    }

    private static void WriteObject(StringBuilder text, IEnumerable<(string Name, object? Value)> fields)
    {
        var separator = '{';
        foreach (var (name, value) in fields)
        {
            text.Append(separator);
            separator = ',';
            WriteString(text, name);
            text.Append(':');
            Write(text, value);
        }

        text.Append(separator == ',' ? "}" : "{}");
    }

    private static void WriteArray(StringBuilder text, IEnumerable list)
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

    private static void WriteString(StringBuilder text, string value)
    {
        text.Append('"');
        var rest = value.AsSpan();
        for (int plain; (plain = rest.IndexOfAnyExcept(s_unescapedCharacters)) >= 0; rest = rest[(plain + 1)..])
        {
            text.Append(rest[..plain]);
            if (rest[plain] is '"' or '\\')
                text.Append('\\').Append(rest[plain]);
            else
                text.Append(CultureInfo.InvariantCulture, $"\\u{(int)rest[plain]:X4}");
        }

        text.Append(rest).Append('"');
    }
}
