using System.Globalization;

namespace Platform;

/// <summary>Parses HTML colors: #RGB, #RGBA, #RRGGBB, #RRGGBBAA or a name.</summary>
public static class HtmlColor
{
    private static readonly Dictionary<string, uint> s_namedColors = new(StringComparer.OrdinalIgnoreCase)
    {
        ["aqua"] = 0x00ffff, ["black"] = 0x000000, ["blue"] = 0x0000ff, ["brown"] = 0xa52a2a,
        ["cyan"] = 0x00ffff, ["darkblue"] = 0x0000a0, ["fuchsia"] = 0xff00ff, ["gray"] = 0x808080,
        ["green"] = 0x008000, ["grey"] = 0x808080, ["lightblue"] = 0xadd8e6, ["lime"] = 0x00ff00,
        ["magenta"] = 0xff00ff, ["maroon"] = 0x800000, ["navy"] = 0x000080, ["olive"] = 0x808000,
        ["orange"] = 0xffa500, ["purple"] = 0x800080, ["red"] = 0xff0000, ["silver"] = 0xc0c0c0,
        ["teal"] = 0x008080, ["white"] = 0xffffff, ["yellow"] = 0xffff00,
    };

    private static readonly Dictionary<string, uint>.AlternateLookup<ReadOnlySpan<char>> s_namedColorLookup =
        s_namedColors.GetAlternateLookup<ReadOnlySpan<char>>();

    public static bool TryParse(ReadOnlySpan<char> text, out Color32 color)
    {
        color = default;
        if (text.IsEmpty)
            return false;

        if (text[0] != '#')
        {
            if (!s_namedColorLookup.TryGetValue(text, out var named))
                return false;

            color = new Color32((byte)(named >> 16), (byte)(named >> 8), (byte)named);
            return true;
        }

        var digits = text[1..];
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;

        switch (digits.Length)
        {
            case 3:
                color = new Color32(ExpandDigit(value >> 8), ExpandDigit(value >> 4), ExpandDigit(value));
                return true;
            case 4:
                color = new Color32(ExpandDigit(value >> 12), ExpandDigit(value >> 8), ExpandDigit(value >> 4), ExpandDigit(value));
                return true;
            case 6:
                color = new Color32((byte)(value >> 16), (byte)(value >> 8), (byte)value);
                return true;
            case 8:
                color = new Color32((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
                return true;
            default:
                return false;
        }
    }

    private static byte ExpandDigit(uint digit) => (byte)((digit & 15) * 17);
}
