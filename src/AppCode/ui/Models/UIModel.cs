using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>Renders a model to a texture from a fixed angle, to show it in the UI.</summary>
public sealed class UIModel
{
    private const float DefaultOrthographicSize = 1.5f;
    private const string TransparencyShaderName = "V6/UI/TransparentAlphaPattern";
    private const float BackgroundColorTolerance = 0.02f;
    private const float CameraDrawOrder = 3;
    private const float CameraPitch = 13;

    private static readonly Vector3 s_defaultCameraPosition = new(-0.14f, 4, 0.29f);
    private static readonly Color s_defaultBackgroundColor = new(130f / 255, 130f / 255, 130f / 255, 0);

    private readonly uint _id;
    private readonly SceneObject _root;
    private readonly RenderTexture? _cameraTexture;
    private readonly Camera? _camera;

    /// <summary>Makes the background transparent if the texture has no alpha channel.</summary>
    private readonly Material? _backgroundMaterial;

    private Color _bgColor = s_defaultBackgroundColor;
    private int _sizeX;
    private int _sizeY;
    private int _textureFormat;

    /// <param name="id">Determines the model's position in the world so that models don't overlap.</param>
    public UIModel(uint id, SceneObject parent, int mode, int ratioMode, int w, int h, int format)
    {
        _id = id;
        SetMode(mode, ratioMode, w, h, format);
        _root = new SceneObject("model" + id);
        _root.Transform.SetParent(parent.Transform);
        _root.Transform.Position = new Vector3(id * 100f, 10000, 0.29f);
        if (!TryGetSupportedFormat(out var found))
            return;

        _cameraTexture = new RenderTexture(_sizeX, _sizeY, format: found);
        _camera = CreateCamera(_cameraTexture);
        if (found is RenderTextureFormat.Argb32 or RenderTextureFormat.Argb4444 or RenderTextureFormat.Argb1555)
            return;

        _backgroundMaterial = new Material(ShaderMgr.instance.FindShader(TransparencyShaderName));
        _backgroundMaterial.SetFloat("_BGDiff", BackgroundColorTolerance);
        SetBgColor(_bgColor.r, _bgColor.g, _bgColor.b, _bgColor.a);
    }

    /// <summary>Has no effect.</summary>
    public int Mode { get; private set; }

    /// <summary>Has no effect.</summary>
    public int ratioMode { get; private set; }

    /// <summary>Stores the settings. The existing texture doesn't change.</summary>
    public void SetMode(int mode, int ratioMode, int w, int h, int format) =>
        (Mode, this.ratioMode, _sizeX, _sizeY, _textureFormat) = (mode, ratioMode, w, h, format);

    public SceneObject GetUIModelRoot() => _root;

    public Camera? GetCamera() => _camera;

    public void SetRawImage(RawImage image) => (image.Texture, image.Material) = (_cameraTexture, _backgroundMaterial);

    public void SetActive(bool active)
    {
        if (_root != null)
            _root.SetActive(active);
    }

    public bool IsActive() => _root != null && _root.ActiveSelf;

    public void HideModel() => SetActive(false);

    public void SetBgColor(float r, float g, float b, float a = 1)
    {
        _bgColor = new Color(r, g, b, a);
        if (_camera != null)
            _camera.BackgroundColor = _bgColor;
        if (_backgroundMaterial != null && _backgroundMaterial.HasProperty("_BGColor"))
            _backgroundMaterial.SetColor("_BGColor", _bgColor);
    }

    public void ResetSizeAndPosition()
    {
        var position = s_defaultCameraPosition;
        SetSizeAndPosition(DefaultOrthographicSize, position.X, position.Y, position.Z);
    }

    /// <param name="size">Half the visible height, in world units.</param>
    public void SetSizeAndPosition(float size, float x, float y, float z)
    {
        if (_camera == null)
        {
            GameLogger.Error("camera go state is {0}, com state is {1}", false, false);
            return;
        }

        _camera.Transform.LocalPosition = new Vector3(x, y, z);
        _camera.OrthographicSize = size;
    }

    public void Destroy()
    {
        if (_root != null)
            _root.Destroy();
        if (_cameraTexture != null)
            _cameraTexture.Destroy();
        if (_backgroundMaterial != null)
            _backgroundMaterial.Destroy();
    }

    private bool TryGetSupportedFormat(out RenderTextureFormat format)
    {
        format = (RenderTextureFormat)_textureFormat;
        if (RenderTexture.Supports(format))
            return true;

        GameLogger.Error("The RenderTextFormat {0} is not support!", _textureFormat);
        format = RenderTextureFormat.Default;
        _textureFormat = (int)format;
        return RenderTexture.Supports(format);
    }

    private Camera CreateCamera(RenderTexture targetTexture)
    {
        var holder = new SceneObject($"model{_id}-Camera") { Layer = Layers.IndexOf(LayerType.MODEL_LAYER) };
        holder.Transform.SetParent(_root.Transform);
        holder.Transform.LocalPosition = s_defaultCameraPosition;
        holder.Transform.Rotation = Quaternion.Euler(CameraPitch, 0, 0);
        var camera = holder.AddComponent<Camera>();
        (camera.NearClip, camera.FarClip, camera.FieldOfView, camera.DrawOrder) = (0.1f, 100, 40, CameraDrawOrder);
        (camera.IsOrthographic, camera.OrthographicSize) = (true, DefaultOrthographicSize);
        (camera.TargetTexture, camera.BackgroundColor) = (targetTexture, s_defaultBackgroundColor);
        camera.CullingMask = Layers.MaskOf(LayerType.MODEL_LAYER);
        return camera;
    }
}
