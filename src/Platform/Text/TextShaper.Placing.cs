/*
 * Turns measured lines into final pixel positions. Place finds the top left corner from pivot and
 * alignment, then PlaceLine walks each line from left to right and fills the records at the same
 * indices as the text. With AlignByGeometry, the ink of the glyphs is measured first and takes the
 * place of line widths and heights. Y grows upward, so line tops are zero or negative offsets from
 * the top of the first line. The lines and pieces must be complete before Place runs, and there
 * must be at least one line.
 */
namespace Platform;

internal static partial class TextShaper
{
    /// <summary>Aligns the lines in the rectangle and makes the records.</summary>
    /// <param name="kept">How many characters of the text were not cut off.</param>
    private static TextLayout Place(int length, int kept, in TextSettings settings, Font font, int fontSize)
    {
        // A text that is cut ends with its last visible character, so its count stays below the text's length.
        var count = kept < length ? kept : length + 1;
        // An uncut text gets one entry more than it has characters, for the position behind the
        // last one: 5 characters give 6 entries, but 3 if the text is cut after the third.
        var characters = new TextCharacter[count];
        var glyphs = new PlacedGlyph[count];
        var lines = new TextLine[s_lines.Count];

        var extents = settings.Extents * settings.ScaleFactor;
        // The alignment counts row by row, three columns each: 5 is column 2 and row 1, which is
        // right and halfway down.
        var (column, row) = ((int)settings.Alignment % 3, (int)settings.Alignment / 3);
        var left = (int)MathF.Round(-settings.Pivot.X * extents.X);
        var top = (int)MathF.Round((1 - settings.Pivot.Y) * extents.Y) - FindTop(settings, font, extents.Y, row);
        var width = 0;
        for (var i = 0; i < lines.Length; i++)
        {
            var line = s_lines[i];
            var (inkLeft, inkWidth) = settings.AlignByGeometry ? MeasureInk(line, font) : (0, line.Width);
            // Column 0, 1 or 2 takes none, half or all of the free width: 200 pixels with a line
            // of 120 give 0, 40 or 80. With a width of 0 the line is centered on the origin or
            // ends there.
            var x = left - inkLeft + (int)MathF.Round((extents.X - inkWidth) * column / 2);
            PlaceLine(line, x, top + line.Top, characters, glyphs, font);
            lines[i] = new TextLine(line.First, line.Height, top + line.Top, line.Height * (settings.LineSpacing - 1));
            width = Math.Max(width, line.Width);
        }

        return new TextLayout(font, characters, glyphs, lines, new Vector2(width, -BottomOf(s_lines[^1])), fontSize)
        {
            IsCut = kept < length,
        };
    }

    private static void PlaceLine(in Line line, int x, int top, TextCharacter[] characters, PlacedGlyph[] glyphs, Font font)
    {
        var baseline = top - line.Ascent;
        // Tag characters and hidden ones get records too, so that an index in the text is also an
        // index in both arrays.
        var end = Math.Min(line.End, characters.Length);
        for (var i = line.First; i < end; i++)
        {
            ref readonly var piece = ref s_pieces[i];
            ref var glyph = ref glyphs[i];
            glyph = new PlacedGlyph
            {
                Glyph = piece.Glyph,
                X = x,
                Y = baseline,
                Width = piece.Width,
                Color = piece.Color,
                HasColor = piece.HasColor,
            };

            if (piece.Kind == PieceKind.Slot)
            {
                // A picture stands level with the letters, not on their baseline.
                var metrics = font.GetMetrics(piece.Size);
                glyph.Height = piece.Size;
                // Centers the picture between ascent and descent. With 18, 4 and a size of 20 it
                // moves by (18 - 4 - 20) / 2 = -3, so it reaches from 3 below the baseline to 17
                // above.
                glyph.Y += (metrics.Ascent - metrics.Descent - piece.Size) / 2;
            }

            characters[i] = new TextCharacter(new Vector2(x, top), piece.Width);
            x += piece.Width;
        }

        if (!line.IsLast || end == characters.Length)
            return;

        // The position behind the text, where a further character would start. A cut text has no
        // room for it.
        characters[end] = new TextCharacter(new Vector2(x, top), 0);
        glyphs[end] = new PlacedGlyph { X = x, Y = baseline };
    }

    /// <summary>How far the first line's top lies below the rectangle's.</summary>
    private static int FindTop(in TextSettings settings, Font font, float room, int row)
    {
        var (above, height) = (0, -BottomOf(s_lines[^1]));
        // Without any ink, highest stays below lowest and the line heights are used instead.
        if (settings.AlignByGeometry && MeasureInkHeight(font) is var (highest, lowest) && highest > lowest)
            (above, height) = (-highest, highest - lowest);
        // With room for 100 and a height of 60, the rows give 0, 20 and 40. Ink that starts 5
        // pixels below the line's top lowers each by 5, so the ink itself meets the edge.
        return (int)MathF.Floor((room - height) * row / 2) - above;
    }

    private static (int Left, int Width) MeasureInk(in Line line, Font font)
    {
        var (left, right) = (int.MaxValue, int.MinValue);
        var x = 0;
        for (var i = line.First; i < line.End; i++)
        {
            ref readonly var piece = ref s_pieces[i];
            if (InkOf(piece, font) is { } ink)
            {
                left = Math.Min(left, x + (int)ink.X);
                right = Math.Max(right, x + (int)ink.Z);
            }

            x += piece.Width;
        }

        // A line without ink, such as one of spaces, falls back to its full width.
        return left < right ? (left, right - left) : (0, line.Width);
    }

    /// <summary>The highest and the lowest ink of all lines, from the first line's top.</summary>
    private static (int Highest, int Lowest) MeasureInkHeight(Font font)
    {
        var (highest, lowest) = (int.MinValue, int.MaxValue);
        foreach (var line in s_lines)
        {
            for (var i = line.First; i < line.End; i++)
            {
                if (InkOf(s_pieces[i], font) is not { } ink)
                    continue;

                // Ink is measured from the baseline, which lies the line's ascent below its top.
                highest = Math.Max(highest, line.Top - line.Ascent + (int)ink.W);
                lowest = Math.Min(lowest, line.Top - line.Ascent + (int)ink.Y);
            }
        }

        return (highest, lowest);
    }

    /// <summary>
    /// Only letters have ink, so pictures don't affect alignment by geometry. The glyph is drawn
    /// before its ink is read, and an empty box gives null so that spaces don't widen the result.
    /// </summary>
    private static Vector4? InkOf(in Piece piece, Font font)
    {
        if (piece.Kind != PieceKind.Letter || piece.Glyph is not { } glyph)
            return null;

        font.Draw(glyph);
        return glyph.Ink == Vector4.Zero ? null : glyph.Ink;
    }
}
