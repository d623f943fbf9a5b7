public sealed partial class TextPlus
{
    /// <summary>A part of a line that is a link or underlined, in the element's own space.</summary>
    /// <param name="param">What the link leads to.</param>
    /// <param name="color">The underline's colour.</param>
    private readonly record struct LineArea(float left, float right, float top, float bottom, string? param, string? color);

    /// <summary>The laid-out text for the marks, and what they take from it.</summary>
    private sealed class VertexData : IPoolable
    {
        /// <summary>Characters of the layout string that were laid out.</summary>
        public int characterCount;
        public float unitsPerPixel;

        /// <summary>Moves the text to whole pixels.</summary>
        public float offsetX;
        public float offsetY;
        public TextGenerator? generator;
        public List<LineArea>? linkAreas;
        public List<LineArea>? underlineAreas;

        /// <summary>The letters' corners, four for each.</summary>
        public List<UiVertex>? letterVertices;

        public ReadOnlySpan<TextLine> Lines => generator!.Lines;

        public void Clean()
        {
            characterCount = 0;
            unitsPerPixel = offsetX = offsetY = 0;
            generator = null;
            (linkAreas, underlineAreas, letterVertices) = (null, null, null);
        }

        public void AddVertices(int start, int end)
        {
            for (var i = start * 4; i < end * 4; i++)
                letterVertices!.Add(generator!.Vertices[i] with { position = new Vector3(Corner(i), 0) });
        }

        /// <summary>From the upper left corner of one character to the lower right one of another.</summary>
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
            var position = generator!.Vertices[vertex].position;
            return new Vector2(position.X * unitsPerPixel + offsetX, position.Y * unitsPerPixel + offsetY);
        }
    }
}
