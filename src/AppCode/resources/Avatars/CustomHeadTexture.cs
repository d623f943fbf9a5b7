using GameEngine.Utils;

/// <summary>Shows a picture that a player has uploaded.</summary>
public sealed class CustomHeadTexture : Component
{
    private bool _addMask;
    private RawImage? _image;
    private LoadHeadTextureItem? _headItem;

    /// <param name="addMask">Whether to clip the picture with the common mask.</param>
    public void SetHead(string name, bool addMask)
    {
        _addMask = addMask;
        var image = Prepare();
        if (_headItem?.key == name)
        {
            image.Enabled |= _headItem.HasLoaded();
            return;
        }

        Dispose();
        _headItem = LoadHeadMgr.Instance.GetHeadTexture(name, LoadCompleteTexture);
    }

    /// <summary>Adds the image if necessary. It stays hidden until the picture has loaded.</summary>
    public RawImage Prepare()
    {
        if (_image == null)
        {
            _image = GetComponent<RawImage>() is RawImage image ? image : AddComponent<RawImage>();
            _image.Enabled = false;
        }

        if (_addMask)
            LoadHeadMgr.SetMaskMat(_image);
        return _image;
    }

    /// <summary>Releases the picture.</summary>
    public void Dispose()
    {
        var item = _headItem;
        _headItem = null;
        if (item != null)
            LoadHeadMgr.Instance.ReleaseHeadTexture(item, LoadCompleteTexture);
    }

    public void LoadCompleteTexture(LoadHeadTextureItem item)
    {
        // If the picture is cached, this runs before GetHeadTexture returns, so _headItem is still null.
        GameLogger.Assert(_headItem == null || _headItem == item);
        _headItem = item;
        var image = Prepare();
        image.Enabled = true;
        image.Texture = item.GetGo();
    }

    protected override void OnDestroyed() => Dispose();
}
