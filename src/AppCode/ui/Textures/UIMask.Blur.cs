using GameEngine.ResNS;
using GameEngine.Utils;
using Plugins.Utils;

// Captures a camera's view and blurs it.
public sealed partial class UIMask
{
    private const string BlurShader = "V6/UI/GaussianBlur";

    private Material? _blurMaterial;

    /// <summary>Created by the first capture. Later captures are scaled to its size.</summary>
    private RenderTexture? _shownTexture;

    /// <summary>The material that blurs a captured view and then shows it. Null if the shader is missing.</summary>
    public Material? material => _blurMaterial = CheckShaderAndCreateMaterial(_blurMaterial);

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
            _shownTexture = RenderTexture.Take(size.Width, size.Height);

        var texture = RenderTexture.Take(size.Width, size.Height);
        Render(camera, texture);
        var graphics = Engine.Current.Graphics;
        for (var i = 0; i < iterations; i++)
        {
            blur.SetFloat("_BlurSize", blurSpread * i + 1);
            var blurred = RenderTexture.Take(size.Width, size.Height);
            graphics.Copy(texture, blurred, blur, 0);
            texture.GiveBack();
            texture = blurred;
        }

        _capturedCamera = camera;

        // The texture is already blurred, so the material must not blur it again.
        blur.SetFloat("_BlurSize", 0);
        graphics.Copy(texture, _shownTexture);
        texture.GiveBack();
        SetImageMaterial(blur);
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
        var before = (camera.Target, camera.ClearsColor, camera.Background);
        if (!camera.ClearsColor)
            (camera.ClearsColor, camera.Background) = (true, Color.Clear);
        camera.Target = texture;
        camera.Render();
        (camera.Target, camera.ClearsColor, camera.Background) = before;
    }

    private void SetImageMaterial(Material blur)
    {
        // The component may not have been created yet.
        if (_image == null)
            CheckResourceAndComponent();

        _image!.Enabled = true;
        _image.Material = blur;
        blur.MainTexture = _shownTexture;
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

    private Material? CheckShaderAndCreateMaterial(Material? existing)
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

        return existing != null && existing.Shader == gaussianBlurShader ? existing : new Material(gaussianBlurShader);
    }
}
