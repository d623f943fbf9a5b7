namespace Platform;

/// <summary>The built-in fonts, and those who write in any font.</summary>
internal sealed class FontLibrary : IDisposable
{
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
