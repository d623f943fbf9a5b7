/// <summary>Arranges text in columns from right to left. Must be applied before shadows and outlines.</summary>
public sealed class VerticalText : MeshEffect
{
    /// <summary>Height of a character, in fifths of a row.</summary>
    private const int CharacterHeight = 4;

    /// <summary>Row height, as a multiple of the font size.</summary>
    public float spacing = 1;

    private float _columnWidth;
    private float _rowHeight;
    private float _firstX;
    private float _firstY;

    public override void ModifyMesh(VertexHelper vh)
    {
        if (!IsActiveAndEnabled || GetComponent<Text>() is not Text text)
            return;

        text.HorizontalOverflow = HorizontalOverflow.Overflow;
        text.VerticalOverflow = VerticalOverflow.Truncate;

        var rect = UIRect.Rect;
        _columnWidth = text.LineSpacing * text.FontSize;
        _rowHeight = spacing * text.FontSize;
        _firstX = rect.XMax - text.FontSize / 2;
        _firstY = rect.YMax - text.FontSize / 2;
        PlaceCharacters(vh.Vertices, text.Content, Math.Max(1, (int)(rect.height / _rowHeight)));
    }

    /// <param name="rows">Number of rows per column.</param>
    private void PlaceCharacters(Span<UiVertex> vertices, string content, int rows)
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
                // Tags take up no space.
                if (!TextQuad.HasArea(corners))
                    continue;

                var position = new Vector3(_firstX - column * _columnWidth, _firstY - row * _rowHeight / 5, 0);
                TextQuad.Move(corners, position - (corners[0].position + corners[2].position) / 2);
            }

            row += CharacterHeight;
            if (row >= rows * 5)
                (column, row) = (column + 1, 0);
        }
    }
}
