using GameEngine.Utils;

/// <summary>Shows a player's picture: a built-in picture, whose name starts with "Head_", or an uploaded one.</summary>
public sealed class HeadTexture : Component
{
    private const string BuiltInPicturePrefix = "Head_";

    /// <summary>Shows the built-in pictures.</summary>
    public Image? icon;

    /// <summary>Shows the uploaded pictures.</summary>
    public RawImage? customHead;

    public string headAtlas = "Icon_Head";

    /// <summary>Despite its name, the fallback sprite in <see cref="headAtlas"/>.</summary>
    public string defaultAtlas = "Icon_PreSprite";

    /// <summary>The placeholder while the atlas is loading.</summary>
    public string defaultSprite = "PreSprite_default";

    private CustomHeadTexture? _customTexture;

    public void Init(Image? img, RawImage? ctmHead)
    {
        icon = img;
        customHead = ctmHead;
        _customTexture = null;
    }

    /// <summary>Sets the atlas. If a default is null, the current one is kept.</summary>
    public void SetAtlas(string atlas, string? defaultAtlas, string? defaultSprite)
    {
        GameLogger.Assert(!string.IsNullOrEmpty(atlas), "atlas is null!");
        headAtlas = atlas;
        this.defaultAtlas = defaultAtlas ?? this.defaultAtlas;
        this.defaultSprite = defaultSprite ?? this.defaultSprite;
    }

    /// <param name="name">A sprite or the URL of an uploaded picture. If it is empty, the first built-in picture is shown.</param>
    public void SetHead(string? name)
    {
        Prepare();
        var id = string.IsNullOrEmpty(name) ? "Head_m_1" : name;
        var isBuiltIn = id.StartsWith(BuiltInPicturePrefix, StringComparison.Ordinal);
        if (icon != null)
            icon.SceneObject.SetActive(isBuiltIn);
        if (customHead != null)
            customHead.SceneObject.SetActive(!isBuiltIn);

        if (!isBuiltIn)
        {
            if (_customTexture != null)
                _customTexture.SetHead(id, addMask: true);
            return;
        }

        if (_customTexture != null)
            _customTexture.Dispose();
        if (icon != null)
            USpriteMgr.Instance.SetImageSprite(headAtlas, id, icon, defaultAtlas, defaultSprite, null);
    }

    public void Prepare()
    {
        if (_customTexture != null)
            return;

        GameLogger.Assert(icon != null, "icon Image is null!");
        GameLogger.Assert(customHead != null, "customHead Image is null!");
        if (customHead == null)
            return;

        _customTexture = customHead.GetComponent<CustomHeadTexture>();
        if (_customTexture == null)
            _customTexture = customHead.AddComponent<CustomHeadTexture>();
    }
}
