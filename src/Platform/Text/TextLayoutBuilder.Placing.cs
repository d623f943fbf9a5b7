namespace Platform;

internal static partial class TextLayoutBuilder
{
    /// <summary>Aligns the lines in the rectangle and creates the layout.</summary>
    /// <param name="visibleLength">Number of characters that weren't truncated.</param>
    private static TextLayout PlaceLines(int length, int visibleLength, in TextSettings settings, Font font, int fontSize)
    {
        // Complete text has an additional entry for the position after its last character. Truncated text always has fewer entries than
        // characters.
        var count = visibleLength < length ? visibleLength : length + 1;
        var characters = new TextCharacter[count];
        var glyphs = new PlacedGlyph[count];
        var lines = new TextLine[s_lines.Count];

        var extents = settings.Extents * settings.ScaleFactor;
        var (column, row) = ((int)settings.Alignment % 3, (int)settings.Alignment / 3);
        var left = (int)MathF.Round(-settings.Pivot.X * extents.X);
        var top = (int)MathF.Round((1 - settings.Pivot.Y) * extents.Y) - FindTop(settings, font, extents.Y, row);
        var width = 0;
        for (var i = 0; i < lines.Length; i++)
        {
            var line = s_lines[i];
            var (inkLeft, inkWidth) = settings.AlignByGeometry ? MeasureInk(line, font) : (0, line.Width);
            var x = left - inkLeft + (int)MathF.Round((extents.X - inkWidth) * column / 2);
            PlaceLine(line, x, top + line.Top, characters, glyphs, font);
            lines[i] = new TextLine(line.First, line.Height, top + line.Top, line.Height * (settings.LineSpacing - 1));
            width = Math.Max(width, line.Width);
        }

        return new TextLayout(font, characters, glyphs, lines, new Vector2(width, -GetBottom(s_lines[^1])), fontSize)
        {
            IsTruncated = visibleLength < length,
        };
    }

    private static void PlaceLine(in Line line, int x, int top, TextCharacter[] characters, PlacedGlyph[] glyphs, Font font)
    {
        var baseline = top - line.Ascent;
        var end = Math.Min(line.End, characters.Length);
        for (var i = line.First; i < end; i++)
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
                var metrics = font.GetMetrics(element.Size);
                glyph.Height = element.Size;
                glyph.Y += (metrics.Ascent - metrics.Descent - element.Size) / 2;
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
    /// <param name="row">Vertical alignment: 0 top, 1 middle, 2 bottom.</param>
    private static int FindTop(in TextSettings settings, Font font, float available, int row)
    {
        var (above, height) = (0, -GetBottom(s_lines[^1]));
        if (settings.AlignByGeometry && MeasureInkHeight(font) is var (highest, lowest) && highest > lowest)
            (above, height) = (-highest, highest - lowest);
        return (int)MathF.Floor((available - height) * row / 2) - above;
    }

    private static (int Left, int Width) MeasureInk(in Line line, Font font)
    {
        var (left, right) = (int.MaxValue, int.MinValue);
        var x = 0;
        for (var i = line.First; i < line.End; i++)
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

    /// <summary>Top and bottom of the visible pixels of all lines, relative to the top of the first line.</summary>
    private static (int Highest, int Lowest) MeasureInkHeight(Font font)
    {
        var (highest, lowest) = (int.MinValue, int.MaxValue);
        foreach (var line in s_lines)
        {
            for (var i = line.First; i < line.End; i++)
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

        font.Draw(glyph);
        return glyph.InkBounds == Vector4.Zero ? null : glyph.InkBounds;
    }
}
