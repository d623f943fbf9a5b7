/// <summary>Sets the character spacing of a label for the player's language, and applies a vertical color gradient.</summary>
public sealed class TextStyle : MeshEffect
{
    public bool isGradient = true;
    public Color32 topColor = Color.White;
    public Color32 bottomColor = Color.Black;

    /// <summary>Whether the language determines the spacing, instead of <see cref="default_Spacing"/>.</summary>
    public bool isSpacing = true;

    /// <summary>The current spacing. All spacings are in UI units per character.</summary>
    public float Spacing = 1;

    public float default_Spacing = 1;
    public float CN_Spacing = 1;
    public float KOR_Spacing = 1;
    public float JPN_Spacing = 1;
    public float ENG_Spacing = 1;
    public float VNM_Spacing = 1;
    public float TAI_Spacing = 1;
    public float IDN_Spacing = 1;

    public override void ModifyMesh(UIMeshBuilder mesh)
    {
        if (!IsActiveAndEnabled || mesh.VertexCount == 0)
            return;

        if (GetComponent<Text>() is not Text text)
        {
            GameConsole.Error("Missing Text component");
            return;
        }

        if (isSpacing)
            ChooseSpacing();
        else
            Spacing = default_Spacing;
        ApplyLetterSpacing(mesh.Vertices, text.Content, (int)text.Alignment % 3);
        if (isGradient)
            TextGradient.Paint(mesh.Vertices, bottomColor, topColor);
    }

    private void ChooseSpacing() => Spacing = LetterSpacing.GetForCurrentLanguage(
        Spacing, CN_Spacing, KOR_Spacing, JPN_Spacing, ENG_Spacing, VNM_Spacing, TAI_Spacing, IDN_Spacing);

    /// <param name="horizontalAlignment">0: left, 1: center, 2: right.</param>
    private void ApplyLetterSpacing(Span<UIVertex> vertices, string text, int horizontalAlignment)
    {
        // In text with a single line, one character too many is counted. Existing layouts depend on this.
        var extra = text.Contains('\n') ? 0 : 1;
        var first = 0;
        foreach (var range in text.AsSpan().Split('\n'))
        {
            var length = text.AsSpan()[range].Length;
            var shift = -Spacing * (length + extra - 1) * horizontalAlignment / 2;
            for (var i = first; i < first + length && i * 4 < vertices.Length; i++)
                TextQuad.Move(vertices[(i * 4)..], new Vector3(shift + Spacing * (i - first), 0, 0));
            first += length + 1;
        }
    }
}
