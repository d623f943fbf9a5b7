/// <summary>
/// Adds space between the characters of each line, and keeps the line's alignment. Must be applied before shadows and outlines.
/// </summary>
public sealed class TextSpacing : MeshEffect
{
    /// <summary>The spacing for the current language.</summary>
    public float Spacing;

    public float CN_Spacing;
    public float KOR_Spacing;
    public float JPN_Spacing;
    public float ENG_Spacing;
    public float VNM_Spacing;
    public float TAI_Spacing;
    public float IDN_Spacing;

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (!IsActiveAndEnabled || mesh.VertexCount == 0)
            return;

        if (GetComponent<Text>() is not Text text)
        {
            GameConsole.Error("Missing Text component");
            return;
        }

        DiffLanguage();
        var lines = text.Generator.Lines;
        var quads = mesh.VertexCount / 4;
        for (var i = 0; i < lines.Length; i++)
        {
            var end = i + 1 < lines.Length ? lines[i + 1].FirstCharacter : quads;
            ApplyLetterSpacing(mesh.Vertices[(lines[i].FirstCharacter * 4)..(Math.Min(end, quads) * 4)], (int)text.Alignment % 3);
        }
    }

    private void DiffLanguage() => Spacing = LetterSpacing.GetForCurrentLanguage(
        Spacing, CN_Spacing, KOR_Spacing, JPN_Spacing, ENG_Spacing, VNM_Spacing, TAI_Spacing, IDN_Spacing);

    /// <param name="horizontalAlignment">0: left, 1: center, 2: right.</param>
    private void ApplyLetterSpacing(Span<UIVertex> lineVertices, int horizontalAlignment)
    {
        var count = 0;
        for (var i = 0; i < lineVertices.Length; i += 4)
            count += TextQuad.HasArea(lineVertices[i..]) ? 1 : 0;

        var shift = -Spacing * (count - 1) * horizontalAlignment / 2;
        for (var i = 0; i < lineVertices.Length; i += 4)
        {
            // Tags and line feeds take up no space.
            if (!TextQuad.HasArea(lineVertices[i..]))
                continue;

            TextQuad.Move(lineVertices[i..], new Vector3(shift, 0, 0));
            shift += Spacing;
        }
    }
}
