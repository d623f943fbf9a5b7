namespace Platform;

/// <summary>The built-in fonts, and the objects that display text in any font.</summary>
internal sealed class FontLibrary : IDisposable
{
    private readonly HashSet<IFontUser> _users = [];
    private Font? _default;
    private List<FontFace>? _fallbackFaces;

    /// <summary>The built-in font, which dialogs need before any bundle is loaded.</summary>
    public Font Default
    {
        get
        {
            if (_default == null)
                _default = BuiltInFonts.Open(Engine.Current.Folders.Package);
            return _default;
        }
    }

    /// <summary>Faces for characters that a font lacks, starting with the built-in font.</summary>
    public IReadOnlyList<FontFace> FallbackFaces => _fallbackFaces ??= [Default.Face, .. BuiltInFonts.OpenSystemFonts()];

    /// <summary>Registers an object to be notified when glyphs move within a font's texture.</summary>
    public void Add(IFontUser user) => _users.Add(user);

    public void Remove(IFontUser user) => _users.Remove(user);

    public void NotifyTextureRebuilt(Font font)
    {
        foreach (var user in _users)
            user.OnFontTextureRebuilt(font);
    }

    public void Dispose()
    {
        if (_fallbackFaces != null)
        {
            // The first face belongs to the default font, which disposes of it.
            foreach (var face in _fallbackFaces.Skip(1))
                face.Dispose();
        }

        _fallbackFaces = null;
        if (_default != null)
            _default.DestroyNow();
    }
}
