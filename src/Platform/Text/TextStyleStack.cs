/*
 * Tracks how rich text tags change the look of the characters after them. Reset sets the base
 * values and must run before FontSize, Color or HasColor is read, since the lists start empty.
 * TryApply then takes the tags in text order. Size, color, bold and italic are tracked apart, so
 * tags of different kinds may overlap without being nested.
 */
namespace Platform;

/// <summary>The size, style and color that result from the tags before a character.</summary>
internal sealed class TextStyleStack
{
    /// <summary>In pixels. Larger sizes are reduced to this.</summary>
    private const int MaxFontSize = 500;

    private readonly List<int> _fontSizes = [];
    private readonly List<(Color32 Color, bool IsSet)> _colors = [];
    private FontStyle _baseStyle;
    private float _scale;
    /// <summary>
    /// A count, so that in nested bold tags the first closing tag doesn't end the bold text.
    /// </summary>
    private int _boldDepth;
    private int _italicDepth;

    public FontStyle Style =>
        _baseStyle | (_boldDepth > 0 ? FontStyle.Bold : 0) | (_italicDepth > 0 ? FontStyle.Italic : 0);

    /// <summary>In pixels.</summary>
    public int FontSize => _fontSizes[^1];

    public Color32 Color => _colors[^1].Color;

    public bool HasColor => _colors[^1].IsSet;

    /// <summary>
    /// Size 14 at scale 1.5 gives 21. The limits are applied before the cast, so a huge size
    /// becomes the maximum instead of overflowing.
    /// </summary>
    public static int ToPixelSize(float size, float scale) => (int)Math.Clamp(MathF.Round(size * scale), 1, MaxFontSize);

    public void Reset(FontStyle style, int fontSize, float scale)
    {
        _baseStyle = style;
        _scale = scale;
        _boldDepth = _italicDepth = 0;
        _fontSizes.Clear();
        _fontSizes.Add(ToPixelSize(fontSize, scale));
        _colors.Clear();
        // The lowest entry has IsSet false, which tells that no color tag is in effect.
        _colors.Add(default);
    }

    /// <summary>Applies a tag. Returns false for a closing tag without an opening one.</summary>
    public bool TryApply(in TextTag tag)
    {
        switch (tag.Kind)
        {
            case TextTagKind.Bold:
                return TryChangeDepth(ref _boldDepth, tag.IsClosing);
            case TextTagKind.Italic:
                return TryChangeDepth(ref _italicDepth, tag.IsClosing);
            case TextTagKind.Size when tag.IsClosing:
                return TryPop(_fontSizes);
            case TextTagKind.Size:
                // An invalid size repeats the current one, so that its closing tag has an entry to
                // remove.
                _fontSizes.Add(TextTag.TryParseNumber(tag.Value, out var size) && size > 0 ? ToPixelSize(size, _scale) : FontSize);
                return true;
            case TextTagKind.Color when tag.IsClosing:
                return TryPop(_colors);
            case TextTagKind.Color:
                _colors.Add(HtmlColor.TryParse(tag.Value, out var color) ? (color, true) : _colors[^1]);
                return true;
            default:
                return true;
        }
    }

    private static bool TryChangeDepth(ref int depth, bool isClosing)
    {
        if (isClosing && depth == 0)
            return false;

        depth += isClosing ? -1 : 1;
        return true;
    }

    private static bool TryPop<T>(List<T> stack)
    {
        // The lowest entry holds the base value and stays, so the properties can read the last
        // entry.
        if (stack.Count == 1)
            return false;

        stack.RemoveAt(stack.Count - 1);
        return true;
    }
}
