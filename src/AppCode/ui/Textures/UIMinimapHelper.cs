using System.Globalization;

/// <summary>Colors the regions of a map image, up to 256 of them.</summary>
[LuaVisible]
public sealed class UIMinimapHelper : UIComponent
{
    private const int RegionCount = 256;

    private static Dictionary<int, Color> s_colorsByNumber = [];

    private Texture2D? _texture;

    /// <summary>Sets the color map: the color for each number that <see cref="RefreshData"/> receives.</summary>
    public static void SetColorMap(ILuaTable table) =>
        s_colorsByNumber = table.Pairs().ToDictionary(
            static pair => int.Parse(Convert.ToString(pair.Key, CultureInfo.InvariantCulture)!, CultureInfo.InvariantCulture),
            static pair => (Color)pair.Value!);

    /// <summary>Creates the texture, in which no region is colored yet. Later calls do nothing.</summary>
    public void Init()
    {
        if (_texture != null)
            return;

        _texture = new Texture2D(RegionCount, 1) { Filter = TextureFilter.Point, Wrap = TextureWrap.Clamp };
        if (GetComponent<RawImage>() is RawImage image && image.Material != null)
        {
            // Objects created from the same template share their material, so this object needs a copy.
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

    /// <summary>Applies the changes made by <see cref="DrawPoint"/>.</summary>
    public void RefreshTexture()
    {
        if (_texture != null)
            _texture.Apply();
    }

    /// <param name="pos">Index of the region.</param>
    public void DrawPoint(int pos, Color color)
    {
        if (_texture != null)
            _texture.SetPixel(pos, 0, color);
    }

    /// <summary>Colors the regions, and clears those for which there is no data.</summary>
    /// <param name="data">For each region, the number of its color in the color map.</param>
    /// <exception cref="KeyNotFoundException">A number is not in the color map. In this case, nothing changes.</exception>
    public void RefreshData(int[] data)
    {
        if (_texture == null)
            return;

        Span<Color32> colors = stackalloc Color32[RegionCount];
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
