using GameEngine.Utils;

/// <summary>The background of a screen: a dark sheet, or what lies behind it, blurred once.</summary>
[LuaVisible]
public sealed partial class UIMask : UIComponent
{
    private const string MaskAtlas = "Global_Common";
    private const string MaskSprite = "zezao";

    private static readonly string[] UIMaskType = ["None", "Normal", "Blur", "Blur3d"];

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

    private Image? mMaskBg;
    private Sprite? mMaskSprite;

    /// <summary>Makes sure that there is an image, and that the pointer hits it.</summary>
    public void CheckResourceAndComponent()
    {
        mMaskBg = GetComponent<Image>();
        if (mMaskBg == null)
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
        if (mMaskSprite != null && mMaskBg != null)
            (mMaskBg.Sprite, mMaskBg.Material) = (mMaskSprite, null);
    }

    /// <summary>Shows the present type again.</summary>
    public void EditOnInspector() => SetMaskType(maskType);

    /// <param name="type">0 as it is, 1 dark, 2 the blurred screens, 3 the blurred world.</param>
    public void SetMaskType(int type)
    {
        var name = UIMaskType[type];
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
        if (mMaskBg != null)
            (mMaskBg.Material, mMaskBg.Sprite) = (null, null);
        if (texture != null)
            texture.GiveBack();
        if (gaussianBlurMaterial != null)
            gaussianBlurMaterial.Destroy();
        (texture, gaussianBlurMaterial, gaussianBlurShader) = (null, null, null);
    }

    private void AddImage()
    {
        mMaskBg = AddComponent<Image>();
        mMaskBg.Type = ImageType.Sliced;
        mMaskBg.Color = Color.Black;
        mMaskSprite = USpriteMgr.Instance.FindSprite(MaskAtlas, MaskSprite);
        mMaskBg.Sprite = mMaskSprite;
        if (mMaskSprite == null)
            GameLogger.Error("图集{0}中不存在资源{1},请检查 UIMask 中 CheckResourceAndComponent", MaskAtlas, MaskSprite);
    }
}
