/*
 * Turns a text into pieces, one per character at the same index, for the later steps to arrange.
 * ReadPieces walks the text once, and tags change the shared look that the following characters
 * are measured with. The characters of a tag keep their places as cleared pieces, so indices still
 * match the text. s_pieces must already be long enough for the text.
 */
namespace Platform;

internal static partial class TextShaper
{
    private const int TabSpaces = 4;

    private static readonly TextLook s_look = new();

    /// <summary>Reads tags and measures each character.</summary>
    private static void ReadPieces(string text, in TextSettings settings, Font font, int fontSize)
    {
        // One look serves all calls, so Begin must first discard what the tags of the previous
        // text left behind.
        var look = s_look;
        look.Begin(settings.Style, fontSize, settings.ScaleFactor);
        var set = font.GetSet(look.Size, look.Style);
        for (var i = 0; i < text.Length; i++)
        {
            var character = text[i];
            if (character == '<' && settings.RichText && TextTag.TryRead(text.AsSpan(i), out var tag)
                && look.Apply(tag))
            {
                // Clearing comes first, because a slot then takes the place of the tag's first
                // character. If Apply refuses a tag, its bracket is measured like any other
                // character.
                s_pieces.AsSpan(i, tag.Length).Clear();
                if (tag.Kind == TextTagKind.Slot)
                    s_pieces[i] = MakeSlot(tag, fontSize, settings.ScaleFactor);
                i += tag.Length - 1;
                set = font.GetSet(look.Size, look.Style);
                continue;
            }

            s_pieces[i] = MakePiece(text, i, character, look, set);
        }
    }

    private static Piece MakePiece(string text, int index, char character, TextLook look, GlyphSet set)
    {
        var piece = new Piece { Size = look.Size, Color = look.Color, HasColor = look.HasColor };
        // Newline and tab must be tested before IsHidden, which is true for both.
        if (character == '\n')
        {
            piece.Kind = PieceKind.NewLine;
        }
        else if (character == '\t')
        {
            piece.Kind = PieceKind.Letter;
            piece.Glyph = set.Get(' ');
            piece.Width = piece.Glyph.Advance * TabSpaces;
        }
        else if (!IsHidden(character))
        {
            piece.Kind = PieceKind.Letter;
            // The first half of a surrogate pair gets the glyph of the whole code point, and
            // IsHidden leaves the second half without one.
            piece.Glyph = set.Get(char.IsSurrogate(character) ? Font.CodePointAt(text, index) : character);
            piece.Width = piece.Glyph.Advance;
        }

        return piece;
    }

    /// <summary>Room for a picture as high as its size; the width follows the picture's own shape.</summary>
    private static Piece MakeSlot(in TextTag tag, int fontSize, float scale)
    {
        var size = tag.Attribute("size", fontSize);
        var height = tag.Attribute("height", size);
        var width = tag.Attribute("width", height);
        return new Piece
        {
            Kind = PieceKind.Slot,
            Size = TextLook.PixelSize(size, scale),
            Width = height > 0 ? (int)MathF.Round(size * width / height * scale) : 0,
        };
    }

    private static bool IsHidden(char character) =>
        character < ' ' || char.IsLowSurrogate(character)
        || character is '\u200b' or '\u200c' or '\u200d' or '\ufeff' or (>= '\ufe00' and <= '\ufe0f');
}
