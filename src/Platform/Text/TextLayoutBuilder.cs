/*
 * Turns a text into lines that fit a rectangle. Build picks a font size, lets LayOut measure the
 * characters into s_elements and break the text into s_lines, drops lines that end too low, and
 * makes the result from what the buffers then hold. The buffers describe only the latest LayOut,
 * so a call for another text or size replaces them. Vertical positions are 0 at the top of the
 * first line and negative below it.
 */
namespace Platform;

/// <summary>Lays out text. Main thread only, since all calls share the buffers.</summary>
internal static partial class TextLayoutBuilder
{
    /// <summary>
    /// Indexed like the text, one element per character. LayOut only enlarges it, so entries past
    /// the current text's length may belong to an earlier, longer text.
    /// </summary>
    private static Element[] s_elements = new Element[256];
    private static readonly List<Line> s_lines = [];

    public static TextLayout Build(string text, in TextSettings settings, Font font)
    {
        var fontSize = settings.BestFit ? FindBestFitSize(text, settings, font) : settings.FontSize;
        // The search leaves the buffers filled for the last size it tried, which may not be the
        // size it returned, so the text is laid out again.
        LayOut(text, settings, font, fontSize);
        var count = TruncateLines(text, settings);
        return CreateLayout(text.Length, count, settings, font, fontSize);
    }

    /// <summary>Returns the largest font size at which the whole text fits without splitting words.</summary>
    private static int FindBestFitSize(string text, in TextSettings settings, Font font)
    {
        var low = Math.Max(1, settings.BestFitMin);
        var high = Math.Max(low, settings.BestFitMax);
        // Rounding middle up makes each pass shrink the range: between 10 and 11 it tries 11,
        // while rounding down would try 10 forever if that fits. The lowest size is returned even
        // if the text doesn't fit at that size.
        while (low < high)
        {
            var middle = (low + high + 1) / 2;
            LayOut(text, settings, font, middle);
            if (FitsRectangle(settings))
                low = middle;
            else
                high = middle - 1;
        }

        return low;
    }

    private static bool FitsRectangle(in TextSettings settings)
    {
        var extents = settings.Extents * settings.ScaleFactor;
        if (-GetBottom(s_lines[^1]) > extents.Y + 0.5f)
            return false;

        foreach (var line in s_lines)
        {
            if (line.SplitsWord || line.Width > extents.X + 0.5f)
                return false;
        }

        return true;
    }

    private static void LayOut(string text, in TextSettings settings, Font font, int fontSize)
    {
        // Half as much room again is added, so a text that grows bit by bit doesn't need a new
        // array each time.
        if (s_elements.Length < text.Length + 1)
            s_elements = new Element[text.Length + text.Length / 2 + 1];

        ParseElements(text, settings, font, fontSize);
        BreakLines(text, settings, font, TextStyleStack.ToPixelSize(fontSize, settings.ScaleFactor));
    }

    private static void BreakLines(string text, in TextSettings settings, Font font, int defaultFontSize)
    {
        s_lines.Clear();
        var available = settings.HorizontalOverflow == HorizontalOverflow.Wrap && settings.Extents.X > 0
            ? settings.Extents.X * settings.ScaleFactor + 0.5f
            : float.MaxValue;

        var first = 0;
        var top = 0f;
        while (true)
        {
            var line = MeasureLine(text, first, available, font, defaultFontSize);
            // The sum stays unrounded, so errors don't add up from line to line: height 10 and
            // spacing 1.25 give tops of 0, -12 and -25.
            line.Top = (int)MathF.Round(top);
            s_lines.Add(line);
            top -= line.Height * settings.LineSpacing;
            if (line.IsLast)
                return;

            // A line that isn't the last ends at least one character after its start, so the loop
            // comes to an end. A text that ends in a newline gets an empty last line.
            first = line.EndCharacter;
        }
    }

    /// <summary>Finds the end of the line that starts at a character, and measures the line.</summary>
    private static Line MeasureLine(string text, int firstCharacter, float availableWidth, Font font, int defaultFontSize)
    {
        var line = new Line { FirstCharacter = firstCharacter };
        var width = 0;
        var hasCharacters = false;
        var previous = '\0';
        var breakAt = -1;
        var breakWidth = 0;
        // Width up to the last character that isn't a space, so spaces before a wrap or newline
        // don't count.
        var inkWidth = 0;
        for (var i = firstCharacter; i < text.Length; i++)
        {
            ref readonly var element = ref s_elements[i];
            if (element.Kind == ElementKind.Hidden)
                continue;

            if (element.Kind == ElementKind.NewLine)
                return FinishLine(line, i + 1, inkWidth, font, defaultFontSize, isLast: false);

            var character = text[i];
            // Tested before the character's own width is added, because the character would start
            // the next line. Hidden characters don't change previous, so the neighbors on both
            // sides of a tag are compared.
            if (hasCharacters && LineBreaks.CanBreakBetween(previous, character))
            {
                breakAt = i;
                breakWidth = inkWidth;
            }

            width += element.Width;
            if (!LineBreaks.IsSpace(character) || element.Kind == ElementKind.InlineImage)
            {
                // With 50 pixels of room and 10 per character, "aaa bbb" overflows at the second
                // b. If a break is allowed before the first b, the line ends there with width 30.
                // The first character stays however wide it is, since an empty line would keep
                // BreakLines at the same place forever.
                if (width > availableWidth && hasCharacters)
                {
                    line.SplitsWord = breakAt < 0;
                    return line.SplitsWord
                        ? FinishLine(line, i, inkWidth, font, defaultFontSize, isLast: false)
                        : FinishLine(line, breakAt, breakWidth, font, defaultFontSize, isLast: false);
                }

                inkWidth = width;
            }

            hasCharacters = true;
            previous = character;
        }

        return FinishLine(line, text.Length, width, font, defaultFontSize, isLast: true);
    }

    /// <summary>Completes a line, whose height depends on its largest font size.</summary>
    private static Line FinishLine(Line line, int end, int width, Font font, int defaultFontSize, bool isLast)
    {
        var (ascent, descent, gap) = (0, 0, 0);
        var measuredSize = 0;
        // Sizes are gathered once the end is known, so a large character that wrapped to the next
        // line doesn't make this one higher.
        for (var i = line.FirstCharacter; i < end; i++)
        {
            ref readonly var element = ref s_elements[i];
            if (element.Kind == ElementKind.Hidden || element.FontSize == measuredSize)
                continue;

            measuredSize = element.FontSize;
            Grow(font.GetMetrics(measuredSize));
        }

        // A line without visible characters, such as that of an empty text, still gets the height
        // of the default size.
        if (measuredSize == 0)
            Grow(font.GetMetrics(defaultFontSize));

        line.EndCharacter = end;
        line.Width = width;
        line.Ascent = ascent;
        line.Height = ascent + descent + gap;
        line.IsLast = isLast;
        return line;

        void Grow(FontMetrics metrics)
        {
            ascent = Math.Max(ascent, metrics.Ascent);
            descent = Math.Max(descent, metrics.Descent);
            gap = Math.Max(gap, metrics.LineGap);
        }
    }

    /// <summary>Removes lines that don't fit, but never the first. Returns the number of remaining characters.</summary>
    private static int TruncateLines(string text, in TextSettings settings)
    {
        var available = settings.Extents.Y * settings.ScaleFactor;
        if (settings.VerticalOverflow == VerticalOverflow.Overflow || available <= 0)
            return text.Length;

        // A rectangle that was sized for the text may be too small by a fraction of a pixel.
        while (s_lines.Count > 1 && -GetBottom(s_lines[^1]) > available + 1)
            s_lines.RemoveAt(s_lines.Count - 1);
        // With three lines of 20 pixels and room for 45, the bottoms lie at 20, 40 and 60, so the
        // third line goes and the second one's end is returned.
        return s_lines[^1].EndCharacter;
    }

    private static int GetBottom(in Line line) => line.Top - line.Height;

    private enum ElementKind : byte
    {
        /// <summary>Part of a tag, or an invisible character.</summary>
        Hidden,
        Character,
        NewLine,

        /// <summary>Space for an inline image.</summary>
        InlineImage,
    }

    /// <summary>A character that was measured, but has no position yet.</summary>
    private struct Element
    {
        public ElementKind Kind;
        public bool HasColor;
        public Color32 Color;
        public Glyph? Glyph;
        public int Width;
        public int FontSize;
    }

    private struct Line
    {
        public int FirstCharacter;
        /// <summary>
        /// Exclusive. A newline that ends the line is included.
        /// </summary>
        public int EndCharacter;
        public int Top;
        public int Width;
        public int Ascent;
        public int Height;
        public bool IsLast;
        /// <summary>
        /// Set if the line overflowed with no allowed break, which makes FitsRectangle reject the
        /// font size.
        /// </summary>
        public bool SplitsWord;
    }
}
