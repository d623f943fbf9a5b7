namespace Platform;

internal static partial class TextLayoutBuilder
{
    private const int SpacesPerTab = 4;

    private static readonly TextStyleStack s_styleStack = new();

    /// <summary>Parses tags and measures each character.</summary>
    private static void ParseElements(string text, in TextSettings settings, Font font, int fontSize)
    {
        var styles = s_styleStack;
        styles.Reset(settings.Style, fontSize, settings.ScaleFactor);
        var set = font.GetGlyphSet(styles.FontSize, styles.Style);
        for (var i = 0; i < text.Length; i++)
        {
            var character = text[i];
            if (character == '<' && settings.RichText && TextTag.TryParse(text.AsSpan(i), out var tag)
                && styles.TryApply(tag))
            {
                s_elements.AsSpan(i, tag.Length).Clear();
                if (tag.Kind == TextTagKind.InlineImage)
                    s_elements[i] = CreateInlineImage(tag, fontSize, settings.ScaleFactor);
                i += tag.Length - 1;
                set = font.GetGlyphSet(styles.FontSize, styles.Style);
                continue;
            }

            s_elements[i] = CreateElement(text, i, character, styles, set);
        }
    }

    private static Element CreateElement(string text, int index, char character, TextStyleStack styles, GlyphSet glyphSet)
    {
        var element = new Element { FontSize = styles.FontSize, Color = styles.Color, HasColor = styles.HasColor };
        if (character == '\n')
        {
            element.Kind = ElementKind.NewLine;
        }
        else if (character == '\t')
        {
            element.Kind = ElementKind.Character;
            element.Glyph = glyphSet.Get(' ');
            element.Width = element.Glyph.Advance * SpacesPerTab;
        }
        else if (!IsHidden(character))
        {
            element.Kind = ElementKind.Character;
            element.Glyph = glyphSet.Get(char.IsSurrogate(character) ? Font.GetCodePoint(text, index) : character);
            element.Width = element.Glyph.Advance;
        }

        return element;
    }

    /// <summary>Reserves space for an inline image. "size" is its height; "width" and "height" only set the aspect ratio.</summary>
    private static Element CreateInlineImage(in TextTag tag, int fontSize, float scale)
    {
        var size = tag.GetNumericAttribute("size", fontSize);
        var height = tag.GetNumericAttribute("height", size);
        var width = tag.GetNumericAttribute("width", height);
        return new Element
        {
            Kind = ElementKind.InlineImage,
            FontSize = TextStyleStack.ToPixelSize(size, scale),
            Width = height > 0 ? (int)MathF.Round(size * width / height * scale) : 0,
        };
    }

    private static bool IsHidden(char character) =>
        character < ' ' || char.IsLowSurrogate(character)
        || character is '\u200b' or '\u200c' or '\u200d' or '\ufeff' or (>= '\ufe00' and <= '\ufe0f');
}
