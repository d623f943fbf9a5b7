namespace Platform;

/// <summary>A tag in rich text, such as &lt;b&gt; or &lt;/size&gt;.</summary>
internal readonly ref struct TextTag
{
    private TextTag(TextTagKind kind, bool isClosing, int length, ReadOnlySpan<char> value)
    {
        Kind = kind;
        IsClosing = isClosing;
        Length = length;
        Value = value;
    }

    public TextTagKind Kind { get; }

    public bool IsClosing { get; }

    /// <summary>Number of characters, including the angle brackets.</summary>
    public int Length { get; }

    /// <summary>Text after the "=", or the attributes of an inline image.</summary>
    public ReadOnlySpan<char> Value { get; }

    /// <summary>Parses a tag at the start of a string. Returns false if there is none, so the bracket is displayed.</summary>
    public static bool TryParse(ReadOnlySpan<char> text, out TextTag tag)
    {
        tag = default;

        // A tag can't contain "<", so a string full of brackets is scanned only once.
        var end = text.Length < 2 ? -1 : text[1..].IndexOfAny('<', '>') + 1;
        if (end < 2 || text[end] != '>')
            return false;

        var content = text[1..end];
        var length = end + 1;
        switch (content)
        {
            case "b" or "/b":
                tag = new TextTag(TextTagKind.Bold, content[0] == '/', length, default);
                return true;
            case "i" or "/i":
                tag = new TextTag(TextTagKind.Italic, content[0] == '/', length, default);
                return true;
            case "/size":
                tag = new TextTag(TextTagKind.Size, true, length, default);
                return true;
            case "/color":
                tag = new TextTag(TextTagKind.Color, true, length, default);
                return true;
        }

        if (content.StartsWith("size="))
            tag = new TextTag(TextTagKind.Size, false, length, Unquote(content[5..]));
        else if (content.StartsWith("color="))
            tag = new TextTag(TextTagKind.Color, false, length, Unquote(content[6..]));
        else if (content.StartsWith("quad "))
            tag = new TextTag(TextTagKind.InlineImage, false, length, content[5..].TrimEnd('/'));
        return tag.Length > 0;
    }

    /// <summary>Returns the value of a numeric attribute, such as 20 for "size" in "size=20 width=3".</summary>
    public float GetNumericAttribute(ReadOnlySpan<char> name, float defaultValue)
    {
        foreach (var range in Value.Split(' '))
        {
            var attribute = Value[range];
            if (attribute.Length > name.Length && attribute.StartsWith(name) && attribute[name.Length] == '='
                && TryParseNumber(Unquote(attribute[(name.Length + 1)..]), out var number))
            {
                return number;
            }
        }

        return defaultValue;
    }

    public static bool TryParseNumber(ReadOnlySpan<char> text, out float number) =>
        float.TryParse(text, System.Globalization.NumberStyles.Float, System.Globalization.CultureInfo.InvariantCulture, out number)
        && float.IsFinite(number);

    private static ReadOnlySpan<char> Unquote(ReadOnlySpan<char> value) => value.Trim().Trim('"');
}

internal enum TextTagKind
{
    Bold,
    Italic,
    Size,
    Color,
    InlineImage,
}
