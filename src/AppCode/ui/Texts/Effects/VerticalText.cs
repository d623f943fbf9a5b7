/// <summary>Arranges text in columns from right to left. Must be applied before shadows and outlines.</summary>
public sealed class VerticalText : MeshEffect
{
    // Characters are placed in steps of a fifth of a row, because they need less than a whole one.
    private const int StepsPerRow = 5;
    private const int StepsPerCharacter = 4;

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

    /// <param name="rows">Rows per column.</param>
    private void PlaceCharacters(Span<UIVertex> vertices, string content, int rows)
    {
        var (column, step) = (0, 0);
        for (var i = 0; i < content.Length && i * 4 < vertices.Length; i++)
        {
            var quad = vertices.Slice(i * 4, 4);
            if (content[i] == '\n')
            {
                (column, step) = (column + 1, 0);
                continue;
            }

            if (content[i] is not (' ' or '\t'))
            {
                // Tags take up no space.
                if (!TextQuad.HasArea(quad))
                    continue;

                var position = new Vector3(_firstX - column * _columnWidth, _firstY - step * _rowHeight / StepsPerRow, 0);
                TextQuad.Move(quad, position - (quad[0].position + quad[2].position) / 2);
            }

            step += StepsPerCharacter;
            if (step >= rows * StepsPerRow)
                (column, step) = (column + 1, 0);
        }
    }
}
