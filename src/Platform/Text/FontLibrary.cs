namespace Platform;

/// <summary>The built-in fonts, and the fonts whose textures wait to be shown.</summary>
internal sealed class FontLibrary : IDisposable
{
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
                _default = BuiltInFonts.Open(Engine.Current.Folders.Package);
            return _default;
        }
    }

    /// <summary>Faces that help out where a font lacks a character, the built-in one first.</summary>
    public IReadOnlyList<FontFace> Fallbacks => _fallbacks ??= [Default.Face, .. BuiltInFonts.OpenSystem()];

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
        if (_fallbacks != null)
        {
            // The first one is the built-in font's own.
            foreach (var face in _fallbacks.Skip(1))
                face.Dispose();
        }

        _fallbacks = null;
        if (_default != null)
            _default.DestroyNow();
    }
}
