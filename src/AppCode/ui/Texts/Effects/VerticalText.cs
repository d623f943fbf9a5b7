/// <summary>Writes a text in columns from right to left. Shadows and outlines come after it.</summary>
public sealed class VerticalText : MeshEffect
{
    /// <summary>Fifths of a row that a character takes.</summary>
    private const int Step = 4;

    /// <summary>A row's height in font sizes.</summary>
    public float spacing = 1;

    private float lineSpacing;
    private float textSpacing;
    private float xOffset;
    private float yOffset;

    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActiveAndEnabled || GetComponent<Text>() is not Text text)
            return;

        text.HorizontalOverflow = HorizontalOverflow.Overflow;
        text.VerticalOverflow = VerticalOverflow.Truncate;

        var size = UIRect.Rect.Size;
        lineSpacing = text.LineSpacing * text.FontSize;
        textSpacing = spacing * text.FontSize;
        xOffset = size.X / 2 - text.FontSize / 2;
        yOffset = size.Y / 2 - text.FontSize / 2;
        Place(vh.Vertices, text.Content, Math.Max(1, (int)(size.Y / textSpacing)));
    }

    /// <param name="rows">Rows of a column.</param>
    private void Place(Span<UiVertex> vertices, string content, int rows)
    {
        var (column, row) = (0, 0);
        for (var i = 0; i < content.Length && i * 4 < vertices.Length; i++)
        {
            var corners = vertices.Slice(i * 4, 4);
            if (content[i] == '\n')
            {
                (column, row) = (column + 1, 0);
                continue;
            }

            if (content[i] is not (' ' or '\t'))
            {
                // Part of a tag.
                if (!TextQuad.HasArea(corners))
                    continue;

                var place = new Vector3(xOffset - column * lineSpacing, yOffset - row * textSpacing / 5, 0);
                TextQuad.Move(corners, place - (corners[0].position + corners[2].position) / 2);
            }

            row += Step;
            if (row >= rows * 5)
                (column, row) = (column + 1, 0);
        }
    }
}
