using System.Globalization;

/// <summary>Gives a map picture the colours of its regions, up to 256.</summary>
[LuaVisible]
public sealed class UIMinimapHelper : UIComponent
{
    private const int Regions = 256;

    private static Dictionary<int, Color> s_ColorDict = [];

    private Texture2D? m_Texture;

    /// <summary>Sets the colours that <see cref="RefreshData"/> names by number.</summary>
    public static void SetColorMap(ILuaTable table) =>
        s_ColorDict = table.Pairs().ToDictionary(
            static pair => int.Parse(Convert.ToString(pair.Key, CultureInfo.InvariantCulture)!, CultureInfo.InvariantCulture),
            static pair => (Color)pair.Value!);

    /// <summary>Begins with no region coloured; a second call does nothing.</summary>
    public void Init()
    {
        if (m_Texture != null)
            return;

        m_Texture = new Texture2D(Regions, 1) { Filter = TextureFilter.Point, Wrap = TextureWrap.Clamp };
        if (GetComponent<RawImage>() is RawImage image && image.Material != null)
        {
            // Copies of a template share its material.
            image.Material = new Material(image.Material);
            image.Material.SetTexture("_MaskTex", m_Texture);
        }

        CleanTexture();
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void Dispose()
    {
    }

    public void CleanTexture()
    {
        if (m_Texture == null)
            return;

        m_Texture.Pixels.Clear();
        m_Texture.Apply();
    }

    /// <summary>Shows what <see cref="DrawPoint"/> has changed.</summary>
    public void RefreshTexture()
    {
        if (m_Texture != null)
            m_Texture.Apply();
    }

    /// <param name="pos">The region.</param>
    public void DrawPoint(int pos, Color color)
    {
        if (m_Texture != null)
            m_Texture.SetPixel(pos, 0, color);
    }

    /// <summary>Colours the first regions by their numbers in the colour map, and no others.</summary>
    /// <exception cref="KeyNotFoundException">A number is not in the map; nothing has changed then.</exception>
    public void RefreshData(int[] data)
    {
        if (m_Texture == null)
            return;

        Span<Color32> colors = stackalloc Color32[Regions];
        colors.Clear();
        for (var i = 0; i < data.Length; i++)
            colors[i] = s_ColorDict[data[i]];
        m_Texture.SetPixels(colors);
        m_Texture.Apply();
    }

    protected override void OnDestroyed()
    {
        if (m_Texture != null)
            m_Texture.Destroy();
    }
}
