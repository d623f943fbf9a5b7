namespace Platform;

/// <summary>
/// Letters to write with, drawn into one texture as texts ask for them. Characters that the font lacks come from the
/// built-in one.
/// </summary>
public sealed class Font : Asset
{
    /// <summary>Letters are never drawn smaller than they are seen below this size in pixels.</summary>
    private const int SmallestLetters = 32;

    /// <summary>Larger letters are drawn with so many pixels and stretched.</summary>
    private const int LargestLetters = 256;

    private readonly Dictionary<(int Size, FontStyle Style), GlyphSet> _sets = [];
    private GlyphTexture _glyphs = new(GlyphTexture.SmallestSize);

    /// <summary>The frame in which the largest texture was last emptied, and what its letters were limited to.</summary>
    private int _emptiedIn = -1;
    private int _limit;
    private bool _hasBlurred;

    /// <param name="data">The bytes of a .ttf, .otf or .ttc file.</param>
    public Font(byte[] data, string name = "", int index = 0)
        : this(FontFace.Open(data, index) ?? throw new InvalidDataException($"{name} is no font file."), name)
    {
    }

    internal Font(FontFace face, string name)
    {
        Face = face;
        Name = name.Length > 0 ? name : face.FamilyName;
        Material = new Material(Shader.Find("Unlit/Transparent")) { Name = Name, MainTexture = _glyphs.Texture };
    }

    /// <summary>Told when a font's glyphs have moved to other places: texts in it must be built again.</summary>
    public static event Action<Font>? TextureRebuilt;

    /// <summary>Ships with the game or the system and has Chinese letters.</summary>
    public static Font Default => Engine.Current.Fonts.Default;

    /// <summary>Whether the font is drawn at each size; always so.</summary>
    public bool IsDynamic => true;

    /// <summary>Draws letters in the world; its main texture is the glyphs'.</summary>
    public Material Material { get; }

    public AlphaTexture Texture => _glyphs.Texture;

    internal FontFace Face { get; }

    /// <summary>Counts how often the glyphs have moved; 1 at first.</summary>
    internal int Generation { get; private set; } = 1;

    internal TextCache Layouts { get; } = new();

    private bool IsEmptiedNow => _emptiedIn == Engine.Current.Clock.FrameCount;

    /// <summary>The texture's place without ink.</summary>
    internal Vector4 EmptyUv => _glyphs.EmptyUv;

    /// <summary>Draws the characters of a text into the texture, where they are missing.</summary>
    public void RequestCharacters(string text, int size, FontStyle style = FontStyle.Normal)
    {
        for (var i = 0; i < text.Length; i++)
        {
            if (!char.IsLowSurrogate(text[i]))
                Draw(GetGlyph(CodePointAt(text, i), size, style));
        }
    }

    /// <summary>Tells a character's place when it was asked for before and is still in the texture, else only its advance.</summary>
    public bool TryGetCharacter(char character, out GlyphInfo info, int size, FontStyle style = FontStyle.Normal)
    {
        var glyph = GetGlyph(character, size, style);
        info = new GlyphInfo { Advance = glyph.Advance };
        if (glyph.Generation != Generation)
            return false;

        info = new GlyphInfo
        {
            MinX = (int)glyph.Ink.X,
            MinY = (int)glyph.Ink.Y,
            MaxX = (int)glyph.Ink.Z,
            MaxY = (int)glyph.Ink.W,
            Advance = glyph.Advance,
            UvBottomLeft = new Vector2(glyph.Uv.X, glyph.Uv.Y),
            UvTopLeft = new Vector2(glyph.Uv.X, glyph.Uv.W),
            UvTopRight = new Vector2(glyph.Uv.Z, glyph.Uv.W),
            UvBottomRight = new Vector2(glyph.Uv.Z, glyph.Uv.Y),
        };
        return true;
    }

    /// <summary>The character at a place, of one or two code units.</summary>
    internal static int CodePointAt(string text, int index) =>
        char.IsHighSurrogate(text[index]) && index + 1 < text.Length && char.IsLowSurrogate(text[index + 1])
            ? char.ConvertToUtf32(text[index], text[index + 1])
            : text[index];

    internal FontMetrics GetMetrics(int size) => GetSet(size, FontStyle.Normal).Metrics;

    internal GlyphSet GetSet(int size, FontStyle style)
    {
        if (!_sets.TryGetValue((size, style), out var set))
            _sets.Add((size, style), set = new GlyphSet(this, size, style, Face.GetMetrics(size)));
        return set;
    }

    internal Glyph GetGlyph(int codePoint, int size, FontStyle style) => GetSet(size, style).Get(codePoint);

    /// <summary>Finds the face that has the character: this font's, else the built-in one's.</summary>
    internal (FontFace Face, ushort Glyph) FindFace(int codePoint)
    {
        var own = Face.GlyphOf(codePoint);
        if (own != 0)
            return (Face, own);

        foreach (var face in Engine.Current.Fonts.Fallbacks)
        {
            if (face.GlyphOf(codePoint) is var glyph and not 0)
                return (face, glyph);
        }

        return (Face, 0);
    }

    /// <summary>Lets a text's blurred letters be drawn again when there is room now for all of them.</summary>
    internal void ForgetBlurred(ReadOnlySpan<PlacedGlyph> glyphs)
    {
        if (!_hasBlurred || IsEmptiedNow)
            return;

        var count = 0;
        foreach (ref readonly var placed in glyphs)
            count += placed.Glyph is { IsBlurred: true } ? 1 : 0;
        if (count > _glyphs.Room / (2 * LargestLetters * LargestLetters))
            return;

        foreach (ref readonly var placed in glyphs)
        {
            if (placed.Glyph is { IsBlurred: true } glyph)
                glyph.Generation = 0;
        }
    }

    /// <summary>Puts a glyph into the texture unless it is there.</summary>
    internal void Draw(Glyph glyph)
    {
        if (glyph.Generation == Generation)
            return;

        var fullSize = Math.Min(glyph.Size, LargestLetters);
        var size = IsEmptiedNow ? Math.Min(fullSize, _limit) : fullSize;
        if (glyph.Face.Draw(glyph.Index, size, glyph.Style) is not { } image)
        {
            glyph.Uv = _glyphs.EmptyUv;
            glyph.Generation = Generation;
            return;
        }

        if (!_glyphs.TryAdd(image, out var uv))
        {
            StartAgain();
            if (!_glyphs.TryAdd(image, out uv))
                uv = _glyphs.EmptyUv;
        }

        glyph.Ink = new Vector4(image.Left, image.Bottom, image.Left + image.Width, image.Bottom + image.Height) * glyph.Size / size;
        glyph.Uv = uv;
        glyph.IsBlurred = size < fullSize;
        _hasBlurred |= glyph.IsBlurred;
        glyph.Generation = Generation;
    }

    protected override void OnDestroyed()
    {
        // Those who write in it go on in the built-in one.
        Engine.Current.Fonts.TellRebuilt(this);
        _glyphs.Texture.DestroyNow();
        Material.DestroyNow();
        Face.Dispose();
    }

    /// <summary>Takes a larger texture, or empties a full one that cannot grow; texts then ask for their glyphs again.</summary>
    private void StartAgain()
    {
        if (_glyphs.Size == GlyphTexture.LargestSize)
            ShrinkLetters();

        var old = _glyphs.Texture;
        _glyphs = new GlyphTexture(Math.Min(_glyphs.Size * 2, GlyphTexture.LargestSize));
        Material.MainTexture = _glyphs.Texture;
        old.Destroy();
        Generation++;
        _hasBlurred = false;
        Engine.Current.Fonts.TellRebuilt(this);
        TextureRebuilt?.Invoke(this);
    }

    /// <summary>Draws large letters smaller when the largest texture does not hold those of one picture.</summary>
    private void ShrinkLetters()
    {
        _limit = IsEmptiedNow ? Math.Max(_limit / 2, SmallestLetters) : LargestLetters;
        _emptiedIn = Engine.Current.Clock.FrameCount;
    }
}
