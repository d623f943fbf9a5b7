using GameEngine.Utils;

/// <summary>The background of a UI screen: a dark image, or a blurred capture of what is behind the screen.</summary>
[LuaVisible]
public sealed partial class UIMask : UIComponent
{
    private const string MaskAtlas = "Global_Common";
    private const string MaskSprite = "zezao";

    private static readonly string[] s_typeNames = ["None", "Normal", "Blur", "Blur3d"];

    /// <summary>If null, the default shader is used.</summary>
    public Shader? gaussianBlurShader;

    public int iterations = 1;

    /// <summary>Increase of the blur's size per iteration.</summary>
    public float blurSpread = 2;

    /// <summary>Downsampling factor per axis.</summary>
    public int downSample = 2;

    public float brightness = 0.8f;
    public float saturation = 1;
    public float contrast = 1;

    /// <summary>0 unchanged, 1 dark, 2 blurred UI, 3 blurred world.</summary>
    public int maskType;

    private Image? _image;
    private Sprite? _normalSprite;

    /// <summary>Ensures that there is an image and that its canvas receives pointer events.</summary>
    public void CheckResourceAndComponent()
    {
        _image = GetComponent<Image>();
        if (_image == null)
            AddImage();

        for (var transform = (Transform?)Transform; transform != null; transform = transform.Parent)
        {
            if (transform.SceneObject.GetComponent<Canvas>() == null)
                continue;

            UGUITools.AddMissingComponent<CanvasHitTester>(transform.SceneObject);
            return;
        }
    }

    public void SetNormalBg()
    {
        if (_normalSprite != null && _image != null)
            (_image.Sprite, _image.Material) = (_normalSprite, null);
    }

    /// <summary>Applies the current type again.</summary>
    public void EditOnInspector() => SetMaskType(maskType);

    /// <param name="type">0 unchanged, 1 dark, 2 blurred UI, 3 blurred world.</param>
    public void SetMaskType(int type)
    {
        var name = s_typeNames[type];
        if (name == "Normal")
            SetNormalBg();
        else if (name != "None")
            CaptureCamera(name);
        maskType = type;
    }

    protected override void OnCreated()
    {
        CheckResourceAndComponent();
        if (material is Material blur)
            SetColors(blur);
    }

    protected override void OnDestroyed()
    {
        if (_image != null)
            (_image.Material, _image.Sprite) = (null, null);
        if (_shownTexture != null)
            _shownTexture.GiveBack();
        if (_blurMaterial != null)
            _blurMaterial.Destroy();
        (_shownTexture, _blurMaterial, gaussianBlurShader) = (null, null, null);
    }

    private void AddImage()
    {
        _image = AddComponent<Image>();
        _image.Type = ImageType.Sliced;
        _image.Color = Color.Black;
        _normalSprite = USpriteMgr.Instance.FindSprite(MaskAtlas, MaskSprite);
        _image.Sprite = _normalSprite;
        if (_normalSprite == null)
            GameLogger.Error("图集{0}中不存在资源{1},请检查 UIMask 中 CheckResourceAndComponent", MaskAtlas, MaskSprite);
    }
}
