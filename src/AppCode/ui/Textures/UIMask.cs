using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

/// <summary>The background of a UI screen: a dark image, or a blurred capture of what is behind the screen.</summary>
[LuaVisible]
public sealed class UIMask : UIComponent, ILateStep
{
    private const string MaskAtlas = "Global_Common";
    private const string MaskSprite = "zezao";
    private const string BlurShaderName = "V6/UI/GaussianBlur";

    /// <summary>Largest ignored distance between the corners of image and screen, as a fraction of the screen's diagonal.</summary>
    private const float CornerTolerance = 0.0005f;

    private static readonly string[] s_maskTypeNames = ["None", "Normal", "Blur", "Blur3d"];

    /// <summary>If null, the default shader is used.</summary>
    public Shader? gaussianBlurShader;

    public int iterations = 1;

    /// <summary>How much the blur size grows with each iteration.</summary>
    public float blurSpread = 2;

    /// <summary>Downsampling factor per axis.</summary>
    public int downSample = 2;

    public float brightness = 0.8f;
    public float saturation = 1;
    public float contrast = 1;

    /// <summary>0: unchanged, 1: dark, 2: blurred UI, 3: blurred world.</summary>
    public int maskType;

    private Image? _image;
    private Sprite? _normalSprite;
    private Material? _blurMaterial;

    /// <summary>Created by the first capture. Later captures are scaled to its size.</summary>
    private RenderTexture? _shownTexture;

    private Camera? _capturedCamera;

    /// <summary>The captured camera, as long as it needn't render because the image hides its whole view. Otherwise null.</summary>
    private Camera? _coveredCamera;

    /// <summary>The material that blurs a captured view and then shows it. Null if the shader is missing.</summary>
    public Material? material => _blurMaterial = CheckShaderAndCreateMaterial(_blurMaterial);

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

            UGUITools.AddMissingComponent<CanvasRaycaster>(transform.SceneObject);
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

    /// <param name="type">0: unchanged, 1: dark, 2: blurred UI, 3: blurred world.</param>
    public void SetMaskType(int type)
    {
        var name = s_maskTypeNames[type];
        if (name == "Normal")
            SetNormalBg();
        else if (name != "None")
            CaptureCamera(name);
        maskType = type;
    }

    /// <summary>Captures a camera's current view and shows it blurred. The image doesn't change with the view.</summary>
    /// <param name="maskType">"Blur" for the UI, "Blur3d" for the world.</param>
    public void CaptureCamera(string maskType)
    {
        if (material is not Material blur)
        {
            GameLogger.Error("Shader丢失或者不可用");
            return;
        }

        if (FindCamera(maskType) is not Camera camera)
        {
            GameLogger.Error("UIMask: no camera for {0}", maskType);
            return;
        }

        var size = (Width: ScreenResizeHelper.width / downSample, Height: ScreenResizeHelper.height / downSample);
        if (_shownTexture == null)
            _shownTexture = RenderTexture.Rent(size.Width, size.Height);

        var texture = RenderTexture.Rent(size.Width, size.Height);
        Render(camera, texture);
        var graphics = Engine.Current.Graphics;
        for (var i = 0; i < iterations; i++)
        {
            blur.SetFloat("_BlurSize", blurSpread * i + 1);
            var blurred = RenderTexture.Rent(size.Width, size.Height);
            graphics.Copy(texture, blurred, blur, 0);
            texture.Return();
            texture = blurred;
        }

        _capturedCamera = camera;

        // The texture is already blurred, so the material must not blur it again.
        blur.SetFloat("_BlurSize", 0);
        graphics.Copy(texture, _shownTexture);
        texture.Return();
        SetImageMaterial(blur);
    }

    void ILateStep.LateStep(in FrameTime time) => SetCoveredCamera(HidesWorld() ? _capturedCamera : null);

    protected override void OnCreated()
    {
        CheckResourceAndComponent();
        if (material is Material blur)
            SetColorAdjustments(blur);
    }

    protected override void OnDestroyed()
    {
        if (_image != null)
            (_image.Material, _image.Sprite) = (null, null);
        if (_shownTexture != null)
            _shownTexture.Return();
        if (_blurMaterial != null)
            _blurMaterial.Destroy();
        (_shownTexture, _blurMaterial, gaussianBlurShader) = (null, null, null);
    }

    protected override void OnDisabled() => SetCoveredCamera(null);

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

    private static Camera? FindCamera(string maskType)
    {
        var found = maskType == "Blur3d" ? SceneObject.Find("3DCamera") : null;
        if (found == null)
            found = SceneObject.Find("UICamera");
        return found == null ? null : found.GetComponent<Camera>();
    }

    /// <summary>Renders a camera to a texture. Always clears the texture, which may contain an old image.</summary>
    private static void Render(Camera camera, RenderTexture texture)
    {
        var before = (camera.TargetTexture, camera.ClearsColor, camera.BackgroundColor);
        if (!camera.ClearsColor)
            (camera.ClearsColor, camera.BackgroundColor) = (true, Color.Clear);
        camera.TargetTexture = texture;
        camera.Render();
        (camera.TargetTexture, camera.ClearsColor, camera.BackgroundColor) = before;
    }

    private void SetImageMaterial(Material blur)
    {
        // The component may not have been created yet.
        if (_image == null)
            CheckResourceAndComponent();

        _image!.Enabled = true;
        _image.Material = blur;
        blur.MainTexture = _shownTexture;
        SetColorAdjustments(blur);
        if (_normalSprite == null && _image.Sprite != null)
            _normalSprite = _image.Sprite;
        _image.Sprite = null;
        _image.MarkMaterialDirty();
    }

    private void SetColorAdjustments(Material blur)
    {
        blur.SetFloat("_Brightness", brightness);
        blur.SetFloat("_Saturation", saturation);
        blur.SetFloat("_Contrast", contrast);
    }

    private Material? CheckShaderAndCreateMaterial(Material? existing)
    {
        if (gaussianBlurShader == null)
            gaussianBlurShader = ShaderMgr.instance.FindShader(BlurShaderName);
        if (gaussianBlurShader == null)
        {
            GameLogger.Error("找不到GaussianBlur.shader1");
            return null;
        }

        if (!gaussianBlurShader.IsSupported)
        {
            GameLogger.Error("找不到GaussianBlur.shader2");
            return null;
        }

        return existing != null && existing.Shader == gaussianBlurShader ? existing : new Material(gaussianBlurShader);
    }

    private void SetCoveredCamera(Camera? camera)
    {
        if (camera == _coveredCamera)
            return;

        if (_coveredCamera != null)
            _coveredCamera.CoverCount--;
        _coveredCamera = camera;
        if (_coveredCamera != null)
            _coveredCamera.CoverCount++;
    }

    private bool HidesWorld()
    {
        if (maskType != 3 || _image is not { Color.a: >= 1 } || _image.Material != _blurMaterial || !_image.IsActive()
            || _image.Canvas is not Canvas { IsInWindow: true } canvas || canvas.Root.WorldCamera == _capturedCamera)
        {
            return false;
        }

        return FillsScreen(canvas.Root.UIRect) && !IsFadedOrClipped();
    }

    private bool FillsScreen(UIRect screen)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Span<Vector3> screenCorners = stackalloc Vector3[4];
        UIRect.GetWorldCorners(corners);
        screen.GetWorldCorners(screenCorners);
        var tolerance = Vector3.Distance(screenCorners[0], screenCorners[2]) * CornerTolerance;
        return Vector3.Distance(corners[0], screenCorners[0]) < tolerance && Vector3.Distance(corners[2], screenCorners[2]) < tolerance;
    }

    private bool IsFadedOrClipped()
    {
        for (var transform = (Transform?)Transform; transform != null; transform = transform.Parent)
        {
            if (transform.SceneObject.GetComponent<CanvasGroup>() is { IsActiveAndEnabled: true, Alpha: < 1 }
                || transform.SceneObject.GetComponent<Mask>() is { IsActiveAndEnabled: true })
            {
                return true;
            }
        }

        return false;
    }
}
