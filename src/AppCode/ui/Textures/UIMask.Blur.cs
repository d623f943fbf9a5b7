using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

// The blurred picture.
public sealed partial class UIMask
{
    private const string BlurShader = "V6/UI/GaussianBlur";

    private Material? _blurMaterial;

    /// <summary>Later pictures take its size.</summary>
    private RenderTexture? _shownPicture;

    /// <summary>Blurs, and shows the blurred picture; none without the shader.</summary>
    public Material? material => _blurMaterial = CheckShaderAndCreateMaterial(_blurMaterial);

    /// <summary>Shows what a camera sees now; it does not follow what happens later.</summary>
    /// <param name="maskType">"Blur" for the screens, "Blur3d" for the world.</param>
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
        if (_shownPicture == null)
            _shownPicture = RenderTexture.Take(size.Width, size.Height);

        var picture = RenderTexture.Take(size.Width, size.Height);
        Render(camera, picture);
        var graphics = Engine.Current.Graphics;
        for (var i = 0; i < iterations; i++)
        {
            blur.SetFloat("_BlurSize", blurSpread * i + 1);
            var blurred = RenderTexture.Take(size.Width, size.Height);
            graphics.Copy(picture, blurred, blur, 0);
            picture.GiveBack();
            picture = blurred;
        }

        _capturedCamera = camera;

        // On the screen there is nothing left to blur.
        blur.SetFloat("_BlurSize", 0);
        graphics.Copy(picture, _shownPicture);
        picture.GiveBack();
        SetImageMaterial(blur);
    }

    private static Camera? FindCamera(string maskType)
    {
        var found = maskType == "Blur3d" ? SceneObject.Find("3DCamera") : null;
        if (found == null)
            found = SceneObject.Find("UICamera");
        return found == null ? null : found.GetComponent<Camera>();
    }

    /// <summary>A camera that draws over others would leave the texture's old picture around its own.</summary>
    private static void Render(Camera camera, RenderTexture picture)
    {
        var before = (camera.Target, camera.ClearsColor, camera.Background);
        if (!camera.ClearsColor)
            (camera.ClearsColor, camera.Background) = (true, Color.Clear);
        camera.Target = picture;
        camera.Render();
        (camera.Target, camera.ClearsColor, camera.Background) = before;
    }

    private void SetImageMaterial(Material blur)
    {
        // The screen may not have been shown yet.
        if (_image == null)
            CheckResourceAndComponent();

        _image!.Enabled = true;
        _image.Material = blur;
        blur.MainTexture = _shownPicture;
        SetColors(blur);
        if (_normalSprite == null && _image.Sprite != null)
            _normalSprite = _image.Sprite;
        _image.Sprite = null;
        _image.MarkMaterialDirty();
    }

    private void SetColors(Material blur)
    {
        blur.SetFloat("_Brightness", brightness);
        blur.SetFloat("_Saturation", saturation);
        blur.SetFloat("_Contrast", contrast);
    }

    private Material? CheckShaderAndCreateMaterial(Material? known)
    {
        if (gaussianBlurShader == null)
            gaussianBlurShader = ShaderMgr.instance.FindShader(BlurShader);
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

        return known != null && known.Shader == gaussianBlurShader ? known : new Material(gaussianBlurShader);
    }
}
