using GameEngine.Utils;

/// <summary>The background of a screen: a dark sheet, or what lies behind it, blurred once.</summary>
[LuaVisible]
public sealed partial class UIMask : UIComponent
{
    private const string MaskAtlas = "Global_Common";
    private const string MaskSprite = "zezao";

    private static readonly string[] s_typeNames = ["None", "Normal", "Blur", "Blur3d"];

    /// <summary>None takes the game's own.</summary>
    public Shader? gaussianBlurShader;

    public int iterations = 1;

    /// <summary>How much wider each further pass blurs.</summary>
    public float blurSpread = 2;

    /// <summary>How many window pixels one of the picture stands for, each way.</summary>
    public int downSample = 2;

    public float brightness = 0.8f;
    public float saturation = 1;
    public float contrast = 1;

    /// <summary>0 as it was, 1 dark, 2 the blurred screens, 3 the blurred world.</summary>
    public int maskType;

    private Image? _image;
    private Sprite? _normalSprite;

    /// <summary>Makes sure that there is an image, and that the pointer hits it.</summary>
    public void CheckResourceAndComponent()
    {
        _image = GetComponent<Image>();
        if (_image == null)
            AddImage();

        for (var place = (Transform?)Transform; place != null; place = place.Parent)
        {
            if (place.SceneObject.GetComponent<Canvas>() == null)
                continue;

            UGUITools.AddMissingComponent<CanvasHitTester>(place.SceneObject);
            return;
        }
    }

    public void SetNormalBg()
    {
        if (_normalSprite != null && _image != null)
            (_image.Sprite, _image.Material) = (_normalSprite, null);
    }

    /// <summary>Shows the present type again.</summary>
    public void EditOnInspector() => SetMaskType(maskType);

    /// <param name="type">0 as it is, 1 dark, 2 the blurred screens, 3 the blurred world.</param>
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
        if (_shownPicture != null)
            _shownPicture.GiveBack();
        if (_blurMaterial != null)
            _blurMaterial.Destroy();
        (_shownPicture, _blurMaterial, gaussianBlurShader) = (null, null, null);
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
