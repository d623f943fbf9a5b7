public sealed partial class TextPlus
{
    /// <summary>The part of a line that belongs to a link or has an underline, in the element's local space.</summary>
    /// <param name="Link">The link's target.</param>
    /// <param name="Color">The underline's color.</param>
    private readonly record struct LineArea(float Left, float Right, float Top, float Bottom, string? Link, string? Color);

    /// <summary>The laid-out text that marks read, and the lists to which they add their areas and vertices.</summary>
    private sealed class VertexData : IPoolable
    {
        /// <summary>Number of characters in the layout string that were laid out.</summary>
        public int CharacterCount;
        public float UnitsPerPixel;

        /// <summary>Offset that aligns the text to whole pixels.</summary>
        public float OffsetX;
        public float OffsetY;
        public TextGenerator? Generator;
        public List<LineArea>? LinkAreas;
        public List<LineArea>? UnderlineAreas;

        /// <summary>Four vertices per character.</summary>
        public List<UiVertex>? CharacterVertices;

        public ReadOnlySpan<TextLine> Lines => Generator!.Lines;

        public void Clean()
        {
            CharacterCount = 0;
            UnitsPerPixel = OffsetX = OffsetY = 0;
            Generator = null;
            (LinkAreas, UnderlineAreas, CharacterVertices) = (null, null, null);
        }

        public void AddVertices(int start, int end)
        {
            for (var i = start * 4; i < end * 4; i++)
                CharacterVertices!.Add(Generator!.Vertices[i] with { position = new Vector3(Corner(i), 0) });
        }

        /// <summary>Returns the area from the upper left corner of one character to the lower right corner of another.</summary>
        public LineArea GetArea(int first, int last)
        {
            var (start, end) = (Corner(first * 4), Corner(last * 4 + 2));
            return new LineArea(start.X, end.X, start.Y, end.Y, null, null);
        }

        public (float X, float Y) GetMiddle(int character)
        {
            var middle = (Corner(character * 4) + Corner(character * 4 + 2)) / 2;
            return (middle.X, middle.Y);
        }

        private Vector2 Corner(int vertex)
        {
            var position = Generator!.Vertices[vertex].position;
            return new Vector2(position.X * UnitsPerPixel + OffsetX, position.Y * UnitsPerPixel + OffsetY);
        }
    }
}
