using Plugins.Base;

/// <summary>Covers an image. The cover can be erased patch by patch.</summary>
[LuaVisible]
public sealed class UIEraserTexture : UIComponent
{
    private const int SmallTextureSize = 64;
    private const int LargeTextureSize = 128;

    private static readonly int s_maskId = Shader.PropertyId("_RendTex");
    private static readonly TextureFormat[] s_preferredFormats =
        [TextureFormat.Rgb565, TextureFormat.Rgba4444, TextureFormat.Rgb24, TextureFormat.Argb32];

    /// <summary>Slope of the brush's beveled corners.</summary>
    public float Rate = 0.7f;

    /// <summary>Maximum rows and columns of a map for which the small texture is sufficient.</summary>
    public int MapSizeThreashold = 50;

    private Image? _image;
    private Texture2D? _texture;

    /// <summary>Row by row. Red is 1 where the image is covered.</summary>
    private Color[] _coverTexels = new Color[SmallTextureSize * SmallTextureSize];

    public bool UseSmallSize { get; private set; } = true;

    private int TextureSize => UseSmallSize ? SmallTextureSize : LargeTextureSize;

    /// <summary>Covers or uncovers the whole image.</summary>
    /// <param name="alpha">1 covers the image, 0 uncovers it.</param>
    public void Reset(int mapRaws, int mapCols, int alpha)
    {
        LoadTextureByMapSize(mapRaws, mapCols);
        foreach (ref var color in _coverTexels.AsSpan())
            color.r = alpha;
        UploadTexture();
    }

    /// <summary>Erases a patch of the cover.</summary>
    /// <param name="xRate">Center of the patch, from 0 to 1 across the image.</param>
    /// <param name="rectWidth">Displayed size of the image. Keeps the patch from being distorted.</param>
    /// <param name="width">Size of the patch, in texels.</param>
    public void Erase(float xRate, float yRate, float rectWidth, float rectHeight, int width, int height)
    {
        var side = TextureSize;
        var (halfX, halfY) = (width / 2, height / 2);
        if (rectWidth < rectHeight)
            halfX = (int)MathF.Floor(halfX * rectHeight / rectWidth);
        else
            halfY = (int)MathF.Floor(halfY * rectWidth / rectHeight);

        var (centerX, centerY) = ((int)MathF.Floor(side * xRate), (int)MathF.Floor(side * yRate));
        var (left, right) = (Math.Max(centerX - halfX, 0), Math.Min(centerX + halfX, side));
        var (bottom, top) = (Math.Max(centerY - halfY, 0), Math.Min(centerY + halfY, side));
        var cut = (top - bottom) / 4;
        var hasChanged = false;
        for (var y = bottom; y < top; y++)
        {
            for (var x = left; x < right; x++)
            {
                ref var color = ref _coverTexels[x + y * side];
                if (color.r == 0 || !IsInBrush(x, y))
                    continue;

                color.r = 0;
                hasChanged = true;
            }
        }

        if (hasChanged)
            UploadTexture();

        bool IsInBrush(int x, int y) =>
            (x - right) * -Rate >= y - (top - cut) && (x - left) * Rate >= y - (top - cut)
            && (x - left) * -Rate <= y - (bottom + cut) && (x - right) * Rate <= y - (bottom + cut);
    }

    /// <summary>Returns the cover for storing. It isn't a copy, so later changes affect it.</summary>
    public Color[] GetTexturePixels() => _coverTexels;

    /// <summary>Restores a stored cover.</summary>
    /// <exception cref="ArgumentException">The list's length doesn't match a map of that size.</exception>
    public void SetTexturePixels(Color[] colorList, int mapWidth, int mapHeight)
    {
        LoadTextureByMapSize(mapWidth, mapHeight);
        if (colorList.Length != _coverTexels.Length)
            throw new ArgumentException($"{colorList.Length} pixels don't match a texture of {TextureSize} × {TextureSize}", nameof(colorList));

        colorList.CopyTo(_coverTexels, 0);
        UploadTexture();
    }

    public void DestroyTexture()
    {
        if (_texture != null)
            _texture.Destroy();
        _texture = null;
    }

    protected override void OnDestroyed() => DestroyTexture();

    private static TextureFormat FindSupportedFormat()
    {
        foreach (var format in s_preferredFormats)
        {
            if (Texture2D.Supports(format))
                return format;
        }

        BaseLogger.Warning("不支持RGB565,RGBA4444,RGB24,ARGB32!");
        return TextureFormat.Argb32;
    }

    private void LoadTextureByMapSize(int mapRaws, int mapCols)
    {
        var isSmall = mapRaws <= MapSizeThreashold && mapCols <= MapSizeThreashold;
        if (isSmall == UseSmallSize)
            return;

        UseSmallSize = isSmall;
        _coverTexels = new Color[TextureSize * TextureSize];
        DestroyTexture();
    }

    private void UploadTexture()
    {
        if (_texture == null)
            CreateTexture();

        var texels = _texture!.Pixels;
        for (var i = 0; i < texels.Length; i++)
            texels[i] = _coverTexels[i];
        _texture.Apply();
        if (_image != null && _image.Material != null)
            _image.Material.SetTexture(s_maskId, _texture);
    }

    private void CreateTexture()
    {
        _texture = new Texture2D(TextureSize, TextureSize, FindSupportedFormat()) { Filter = TextureFilter.Point };
        if (_image != null)
            return;

        _image = GetComponent<Image>();

        // Objects created from the same template share their material, so this object needs a copy.
        if (_image != null && _image.Material != null)
            _image.Material = new Material(_image.Material);
    }
}
