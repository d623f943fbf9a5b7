/// <summary>Arranges text in columns from right to left. Must be applied before shadows and outlines.</summary>
public sealed class VerticalText : MeshEffect
{
    // A character takes up four fifths of a row, so positions are counted in fifths.
    private const int StepsPerRow = 5;
    private const int StepsPerCharacter = 4;

    /// <summary>By how much of a row a column may be too low for its last one, due to rounding.</summary>
    private const float RowTolerance = 0.001f;

    /// <summary>Row height, as a multiple of the font size.</summary>
    public float spacing = 1;

    private float _columnWidth;
    private float _rowHeight;
    private float _firstCharacterX;
    private float _firstCharacterY;

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (!IsActiveAndEnabled || GetComponent<Text>() is not Text text)
            return;

        text.HorizontalOverflow = HorizontalOverflow.Overflow;
        text.VerticalOverflow = VerticalOverflow.Truncate;

        var rect = UIRect.Rect;
        _columnWidth = text.LineSpacing * text.FontSize;
        _rowHeight = spacing * text.FontSize;
        _firstCharacterX = rect.XMax - text.FontSize / 2;
        _firstCharacterY = rect.YMax - text.FontSize / 2;
        PlaceCharacters(mesh.Vertices, text.Content, Math.Max(1, (int)(rect.height / _rowHeight + RowTolerance)));
    }

    private void PlaceCharacters(Span<UIVertex> vertices, string content, int rowsPerColumn)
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

                var position = new Vector3(_firstCharacterX - column * _columnWidth, _firstCharacterY - step * _rowHeight / StepsPerRow, 0);
                TextQuad.Move(quad, position - (quad[0].position + quad[2].position) / 2);
            }

            step += StepsPerCharacter;
            if (step >= rowsPerColumn * StepsPerRow)
                (column, step) = (column + 1, 0);
        }
    }
}
