namespace Platform;

/// <summary>The built-in fonts, and the fonts whose textures wait to be shown.</summary>
internal sealed class FontLibrary : IDisposable
{
    /// <summary>Where Debian's packages put fonts with Chinese letters, and one without for the worst case.</summary>
    private static readonly string[] s_systemFonts =
    [
        "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc",
        "/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc",
        "/usr/share/fonts/truetype/wqy/wqy-zenhei.ttc",
        "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf",
        "/usr/share/fonts/truetype/dejavu/DejaVuSans.ttf",
    ];

    private readonly List<Font> _changed = [];
    private readonly HashSet<IFontUser> _users = [];
    private Font? _default;
    private List<FontFace>? _fallbacks;

    /// <summary>The built-in font; dialogs need it before any bundle has loaded.</summary>
    public Font Default
    {
        get
        {
            if (_default == null)
                _default = OpenDefault();
            return _default;
        }
    }

    /// <summary>Faces that help out where a font lacks a character.</summary>
    public IReadOnlyList<FontFace> Fallbacks => _fallbacks ??= OpenFallbacks();

    /// <summary>Lets a text hear when glyphs move in a font's texture.</summary>
    public void Add(IFontUser user) => _users.Add(user);

    public void Remove(IFontUser user) => _users.Remove(user);

    public void TellRebuilt(Font font)
    {
        foreach (var user in _users)
            user.OnFontRebuilt(font);
    }

    public void MarkChanged(Font font)
    {
        if (!_changed.Contains(font))
            _changed.Add(font);
    }

    /// <summary>Shows the glyphs that were drawn since the last picture.</summary>
    public void Apply()
    {
        foreach (var font in _changed)
        {
            if (!font.IsDestroyed)
                font.ApplyTexture();
        }

        _changed.Clear();
    }

    public void Dispose()
    {
        if (_default != null)
            _default.DestroyNow();
        foreach (var face in _fallbacks ?? [])
            face.Dispose();
        _fallbacks = null;
    }

    private static Font OpenDefault()
    {
        foreach (var path in FindFiles())
        {
            if (FontFace.Open(path) is { } face)
                return new Font(face, Path.GetFileNameWithoutExtension(path));
        }

        throw new FileNotFoundException(
            $"No font was found: install fonts-wqy-microhei, or put a .ttf file into {Engine.Current.Folders.Package}/fonts.");
    }

    private static List<FontFace> OpenFallbacks()
    {
        var faces = new List<FontFace>();
        foreach (var path in FindFiles())
        {
            if (FontFace.Open(path) is { } face)
                faces.Add(face);
        }

        return faces;
    }

    /// <summary>The game's own font files, then the system's.</summary>
    private static IEnumerable<string> FindFiles()
    {
        var shipped = Path.Combine(Engine.Current.Folders.Package, "fonts");
        var files = Directory.Exists(shipped) ? Directory.GetFiles(shipped, "*.tt?") : [];
        Array.Sort(files, StringComparer.Ordinal);
        return files.Concat(s_systemFonts.Where(File.Exists));
    }
}
