namespace Platform;

/// <summary>A font whose glyphs are rasterized into a texture on first use. Characters that it lacks come from the built-in font.</summary>
public sealed class Font : Asset
{
    /// <summary>
    /// If even the largest texture has no space for all glyphs of a frame, large ones are rasterized at a smaller size and stretched. This
    /// is the lower limit in pixels.
    /// </summary>
    private const int MinReducedGlyphSize = 32;

    /// <summary>In pixels. Glyphs of larger text are rasterized at this size and stretched.</summary>
    private const int MaxGlyphSize = 256;

    private readonly Dictionary<(int Size, FontStyle Style), GlyphSet> _glyphSets = [];
    private GlyphAtlas _atlas = new(GlyphAtlas.MinSize);

    /// <summary>The frame in which the largest texture was last cleared.</summary>
    private int _atlasClearedFrame = -1;

    /// <summary>Maximum glyph size in pixels during <see cref="_atlasClearedFrame"/>.</summary>
    private int _reducedGlyphSize;

    private bool _hasBlurredGlyphs;

    /// <param name="data">Content of a .ttf, .otf or .ttc file.</param>
    public Font(byte[] data, string name = "", int faceIndex = 0)
        : this(FontFace.Open(data, faceIndex) ?? throw new InvalidDataException($"{name} is not a font file."), name)
    {
    }

    internal Font(FontFace face, string name)
    {
        Face = face;
        Name = name.Length > 0 ? name : face.FamilyName;
        Material = new Material(Shader.Find("Unlit/Transparent")) { Name = Name, MainTexture = _atlas.Texture };
    }

    /// <summary>Raised when the glyphs of a font have moved within the texture, so text in this font must be rebuilt.</summary>
    public static event Action<Font>? TextureRebuilt;

    /// <summary>The built-in font: one that ships with the game, or else a system font. It normally has Chinese characters.</summary>
    public static Font Default => Engine.Current.Fonts.Default;

    /// <summary>Always true: glyphs are rasterized at any requested size.</summary>
    public bool IsDynamic => true;

    /// <summary>Draws text in the world. Its main texture contains the glyphs.</summary>
    public Material Material { get; }

    public AlphaTexture Texture => _atlas.Texture;

    internal FontFace Face { get; }

    /// <summary>Incremented when the glyphs move within the texture. Starts at 1.</summary>
    internal int AtlasVersion { get; private set; } = 1;

    internal TextLayoutCache LayoutCache { get; } = new();

    /// <summary>Texture coordinates of an empty texel.</summary>
    internal Vector4 EmptyUv => _atlas.EmptyUv;

    private bool WasClearedThisFrame => _atlasClearedFrame == Engine.Current.Clock.FrameCount;

    /// <summary>Rasterizes the characters of a string into the texture, unless they are there already.</summary>
    public void RequestCharacters(string text, int size, FontStyle style = FontStyle.Normal)
    {
        for (var i = 0; i < text.Length; i++)
        {
            if (!char.IsLowSurrogate(text[i]))
                EnsureRasterized(GetGlyph(GetCodePoint(text, i), size, style));
        }
    }

    /// <summary>
    /// Returns the bounds of a character that is in the texture. For any other character, returns false and only its advance.
    /// </summary>
    public bool TryGetCharacter(char character, out GlyphInfo info, int size, FontStyle style = FontStyle.Normal)
    {
        var glyph = GetGlyph(character, size, style);
        info = new GlyphInfo { Advance = glyph.Advance };
        if (glyph.AtlasVersion != AtlasVersion)
            return false;

        info = new GlyphInfo
        {
            MinX = (int)glyph.InkBounds.X,
            MinY = (int)glyph.InkBounds.Y,
            MaxX = (int)glyph.InkBounds.Z,
            MaxY = (int)glyph.InkBounds.W,
            Advance = glyph.Advance,
            UvBottomLeft = new Vector2(glyph.UvBounds.X, glyph.UvBounds.Y),
            UvTopLeft = new Vector2(glyph.UvBounds.X, glyph.UvBounds.W),
            UvTopRight = new Vector2(glyph.UvBounds.Z, glyph.UvBounds.W),
            UvBottomRight = new Vector2(glyph.UvBounds.Z, glyph.UvBounds.Y),
        };
        return true;
    }

    /// <summary>Returns the code point at an index, which may be a surrogate pair.</summary>
    internal static int GetCodePoint(string text, int index) =>
        char.IsHighSurrogate(text[index]) && index + 1 < text.Length && char.IsLowSurrogate(text[index + 1])
            ? char.ConvertToUtf32(text[index], text[index + 1])
            : text[index];

    internal FontMetrics GetMetrics(int size) => GetGlyphSet(size, FontStyle.Normal).Metrics;

    internal GlyphSet GetGlyphSet(int size, FontStyle style)
    {
        if (!_glyphSets.TryGetValue((size, style), out var set))
            _glyphSets.Add((size, style), set = new GlyphSet(this, size, style, Face.GetMetrics(size)));
        return set;
    }

    internal Glyph GetGlyph(int codePoint, int size, FontStyle style) => GetGlyphSet(size, style).Get(codePoint);

    /// <summary>Returns a face that has the character: this font's or a fallback. If none has it, the glyph is 0.</summary>
    internal (FontFace Face, ushort Glyph) FindFace(int codePoint)
    {
        var index = Face.GetGlyphIndex(codePoint);
        if (index != 0)
            return (Face, index);

        foreach (var face in Engine.Current.Fonts.FallbackFaces)
        {
            if (face.GetGlyphIndex(codePoint) is var glyph and not 0)
                return (face, glyph);
        }

        return (Face, 0);
    }

    /// <summary>Marks the blurred glyphs of a layout for redrawing if the texture has space for all of them now.</summary>
    internal void InvalidateBlurredGlyphs(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        if (!_hasBlurredGlyphs || WasClearedThisFrame)
            return;

        var count = 0;
        foreach (ref readonly var placed in glyphs)
            count += placed.Glyph is { IsBlurred: true } ? 1 : 0;
        if (count > _atlas.FreeTexelCount / (2 * MaxGlyphSize * MaxGlyphSize))
            return;

        foreach (ref readonly var placed in glyphs)
        {
            if (placed.Glyph is { IsBlurred: true } glyph)
                glyph.AtlasVersion = 0;
        }
    }

    /// <summary>Rasterizes a glyph into the texture, unless it is there already.</summary>
    internal void EnsureRasterized(Glyph glyph)
    {
        if (glyph.AtlasVersion == AtlasVersion)
            return;

        var fullSize = Math.Min(glyph.Size, MaxGlyphSize);
        var size = WasClearedThisFrame ? Math.Min(fullSize, _reducedGlyphSize) : fullSize;
        if (glyph.Face.Rasterize(glyph.Index, size, glyph.Style) is not { } image)
        {
            glyph.UvBounds = _atlas.EmptyUv;
            glyph.AtlasVersion = AtlasVersion;
            return;
        }

        if (!_atlas.TryAdd(image, out var uv))
        {
            ReplaceTexture();
            if (!_atlas.TryAdd(image, out uv))
                uv = _atlas.EmptyUv;
        }

        glyph.InkBounds = new Vector4(image.Left, image.Bottom, image.Left + image.Width, image.Bottom + image.Height) * glyph.Size / size;
        glyph.UvBounds = uv;
        glyph.IsBlurred = size < fullSize;
        _hasBlurredGlyphs |= glyph.IsBlurred;
        glyph.AtlasVersion = AtlasVersion;
    }

    protected override void OnDestroyed()
    {
        // Text in this font switches to the built-in font.
        Engine.Current.Fonts.NotifyTextureRebuilt(this);
        _atlas.Texture.DestroyNow();
        Material.DestroyNow();
        Face.Dispose();
    }

    /// <summary>
    /// Replaces a full texture with an empty one, which is larger if possible. Displayed text then requests its glyphs again.
    /// </summary>
    private void ReplaceTexture()
    {
        if (_atlas.Size == GlyphAtlas.MaxSize)
            ReduceGlyphSize();

        var old = _atlas.Texture;
        _atlas = new GlyphAtlas(Math.Min(_atlas.Size * 2, GlyphAtlas.MaxSize));
        Material.MainTexture = _atlas.Texture;
        old.Destroy();
        AtlasVersion++;
        _hasBlurredGlyphs = false;
        Engine.Current.Fonts.NotifyTextureRebuilt(this);
        TextureRebuilt?.Invoke(this);
    }

    /// <summary>Halves the maximum glyph size if the largest texture was already cleared in this frame.</summary>
    private void ReduceGlyphSize()
    {
        _reducedGlyphSize = WasClearedThisFrame ? Math.Max(_reducedGlyphSize / 2, MinReducedGlyphSize) : MaxGlyphSize;
        _atlasClearedFrame = Engine.Current.Clock.FrameCount;
    }
}

/// <summary>Texture coordinates of a character, and its bounds relative to the baseline in pixels, with y up.</summary>
public readonly record struct GlyphInfo
{
    public int MinX { get; init; }

    public int MaxX { get; init; }

    public int MinY { get; init; }

    public int MaxY { get; init; }

    /// <summary>Distance to the next character.</summary>
    public int Advance { get; init; }

    public Vector2 UvTopLeft { get; init; }

    public Vector2 UvTopRight { get; init; }

    public Vector2 UvBottomRight { get; init; }

    public Vector2 UvBottomLeft { get; init; }
}
