using System.Globalization;

/// <summary>Gives a map picture the colours of its regions, up to 256.</summary>
[LuaVisible]
public sealed class UIMinimapHelper : UIComponent
{
    private const int Regions = 256;

    private static Dictionary<int, Color> s_colorsByNumber = [];

    private Texture2D? _texture;

    /// <summary>Sets the colours that <see cref="RefreshData"/> names by number.</summary>
    public static void SetColorMap(ILuaTable table) =>
        s_colorsByNumber = table.Pairs().ToDictionary(
            static pair => int.Parse(Convert.ToString(pair.Key, CultureInfo.InvariantCulture)!, CultureInfo.InvariantCulture),
            static pair => (Color)pair.Value!);

    /// <summary>Begins with no region coloured; a second call does nothing.</summary>
    public void Init()
    {
        if (_texture != null)
            return;

        _texture = new Texture2D(Regions, 1) { Filter = TextureFilter.Point, Wrap = TextureWrap.Clamp };
        if (GetComponent<RawImage>() is RawImage image && image.Material != null)
        {
            // Copies of a template share its material.
            image.Material = new Material(image.Material);
            image.Material.SetTexture("_MaskTex", _texture);
        }

        CleanTexture();
    }

    /// <summary>Does nothing; kept for the scripts.</summary>
    public void Dispose()
    {
    }

    public void CleanTexture()
    {
        if (_texture == null)
            return;

        _texture.Pixels.Clear();
        _texture.Apply();
    }

    /// <summary>Shows what <see cref="DrawPoint"/> has changed.</summary>
    public void RefreshTexture()
    {
        if (_texture != null)
            _texture.Apply();
    }

    /// <param name="pos">The region.</param>
    public void DrawPoint(int pos, Color color)
    {
        if (_texture != null)
            _texture.SetPixel(pos, 0, color);
    }

    /// <summary>Colours the first regions by their numbers in the colour map, and no others.</summary>
    /// <exception cref="KeyNotFoundException">A number is not in the map; nothing has changed then.</exception>
    public void RefreshData(int[] data)
    {
        if (_texture == null)
            return;

        Span<Color32> colors = stackalloc Color32[Regions];
        colors.Clear();
        for (var i = 0; i < data.Length; i++)
            colors[i] = s_colorsByNumber[data[i]];
        _texture.SetPixels(colors);
        _texture.Apply();
    }

    protected override void OnDestroyed()
    {
        if (_texture != null)
            _texture.Destroy();
    }
}
