namespace Platform;

internal static partial class TextLayoutBuilder
{
    /// <summary>Aligns the lines in the rectangle and creates the layout.</summary>
    /// <param name="visibleLength">Number of characters that weren't truncated.</param>
    private static TextLayout CreateLayout(int textLength, int visibleLength, in TextSettings settings, Font font, int fontSize)
    {
        // Complete text has an additional entry for the position after its last character. Truncated text always has fewer entries than
        // characters.
        var count = visibleLength < textLength ? visibleLength : textLength + 1;
        var characters = new TextCharacter[count];
        var glyphs = new PlacedGlyph[count];
        var lines = new TextLine[s_lines.Count];

        var extents = settings.Extents * settings.ScaleFactor;
        var (column, row) = ((int)settings.Alignment % 3, (int)settings.Alignment / 3);
        var left = (int)MathF.Round(-settings.Pivot.X * extents.X);
        var top = (int)MathF.Round((1 - settings.Pivot.Y) * extents.Y) - GetFirstLineOffset(settings, font, extents.Y, row);
        var width = 0;
        for (var i = 0; i < lines.Length; i++)
        {
            var line = s_lines[i];
            var (inkLeft, inkWidth) = settings.AlignByGeometry ? MeasureLineInk(line, font) : (0, line.Width);
            var x = left - inkLeft + (int)MathF.Round((extents.X - inkWidth) * column / 2);
            PlaceLine(line, x, top + line.Top, characters, glyphs, font);
            lines[i] = new TextLine(line.FirstCharacter, line.Height, top + line.Top);
            width = Math.Max(width, line.Width);
        }

        return new TextLayout(font, characters, glyphs, lines, new Vector2(width, -GetBottom(s_lines[^1])), fontSize)
        {
            IsTruncated = visibleLength < textLength,
        };
    }

    private static void PlaceLine(in Line line, int x, int top, TextCharacter[] characters, PlacedGlyph[] glyphs, Font font)
    {
        var baseline = top - line.Ascent;
        var end = Math.Min(line.EndCharacter, characters.Length);
        for (var i = line.FirstCharacter; i < end; i++)
        {
            ref readonly var element = ref s_elements[i];
            ref var glyph = ref glyphs[i];
            glyph = new PlacedGlyph
            {
                Glyph = element.Glyph,
                X = x,
                Y = baseline,
                Width = element.Width,
                Color = element.Color,
                HasColor = element.HasColor,
            };

            if (element.Kind == ElementKind.InlineImage)
            {
                // Inline images are centered between ascent and descent instead of placed on the baseline.
                var metrics = font.GetMetrics(element.FontSize);
                glyph.Height = element.FontSize;
                glyph.Y += (metrics.Ascent - metrics.Descent - element.FontSize) / 2;
            }

            characters[i] = new TextCharacter(new Vector2(x, top), element.Width);
            x += element.Width;
        }

        if (!line.IsLast || end == characters.Length)
            return;

        characters[end] = new TextCharacter(new Vector2(x, top), 0);
        glyphs[end] = new PlacedGlyph { X = x, Y = baseline };
    }

    /// <summary>Returns the distance from the top of the rectangle down to the first line.</summary>
    /// <param name="verticalAlignment">0 for top, 1 for middle, 2 for bottom.</param>
    private static int GetFirstLineOffset(in TextSettings settings, Font font, float availableHeight, int verticalAlignment)
    {
        var (above, height) = (0, -GetBottom(s_lines[^1]));
        if (settings.AlignByGeometry && MeasureInkVerticalRange(font) is var (highest, lowest) && highest > lowest)
            (above, height) = (-highest, highest - lowest);
        return (int)MathF.Floor((availableHeight - height) * verticalAlignment / 2) - above;
    }

    private static (int Left, int Width) MeasureLineInk(in Line line, Font font)
    {
        var (left, right) = (int.MaxValue, int.MinValue);
        var x = 0;
        for (var i = line.FirstCharacter; i < line.EndCharacter; i++)
        {
            ref readonly var element = ref s_elements[i];
            if (GetInkBounds(element, font) is { } ink)
            {
                left = Math.Min(left, x + (int)ink.X);
                right = Math.Max(right, x + (int)ink.Z);
            }

            x += element.Width;
        }

        return left < right ? (left, right - left) : (0, line.Width);
    }

    /// <summary>Returns the top and bottom of the visible pixels of all lines, relative to the top of the first line.</summary>
    private static (int Highest, int Lowest) MeasureInkVerticalRange(Font font)
    {
        var (highest, lowest) = (int.MinValue, int.MaxValue);
        foreach (var line in s_lines)
        {
            for (var i = line.FirstCharacter; i < line.EndCharacter; i++)
            {
                if (GetInkBounds(s_elements[i], font) is not { } ink)
                    continue;

                highest = Math.Max(highest, line.Top - line.Ascent + (int)ink.W);
                lowest = Math.Min(lowest, line.Top - line.Ascent + (int)ink.Y);
            }
        }

        return (highest, lowest);
    }

    private static Vector4? GetInkBounds(in Element element, Font font)
    {
        if (element.Kind != ElementKind.Character || element.Glyph is not { } glyph)
            return null;

        font.EnsureRasterized(glyph);
        return glyph.InkBounds == Vector4.Zero ? null : glyph.InkBounds;
    }
}
