using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>Renders a model to a texture, far away from the rest of the world, to show it in the UI.</summary>
[LuaVisible]
public sealed class UITextureCamera
{
    private const int SampleCount = 4;
    private const float CameraDrawOrder = 3;
    private const float FieldOfView = 30;

    /// <summary>Half the distance between two models. A camera doesn't see farther behind its own model.</summary>
    private const float StageRadius = 50;

    private readonly uint _index;
    private readonly SceneObject _stage;

    private RenderTexture? _cameraTexture;
    private Camera _camera;
    private string _name;
    private Bounds _modelBounds;

    /// <param name="i">Determines the model's position in the world so that models don't overlap.</param>
    /// <param name="depth">Depth bits per pixel. The pool only reuses cameras with the same value; the texture ignores it.</param>
    [LuaVisible(false)]
    public UITextureCamera(string name, uint i, SceneObject root, int w, int h, int depth)
    {
        (_index, _name, camera_width, camera_height, camera_depth) = (i, name, w, h, depth);
        _stage = new SceneObject(name + i) { Layer = ModelLayer };
        _stage.Transform.SetParent(root.Transform);
        _stage.Transform.Position = StagePosition;
        _camera = CreateCamera();
    }

    public int camera_width { get; }

    public int camera_height { get; }

    public int camera_depth { get; }

    public Camera camera => _camera;

    [LuaVisible(false)]
    public string CurrentName => _name;

    internal bool IsDestroyed => _cameraTexture == null || _stage == null;

    private static int ModelLayer => Layers.IndexOf(LayerType.MODEL_LAYER);

    private Vector3 StagePosition => new(_index * 100f, 100, 0.29f);

    [LuaVisible(false)]
    public void ResetName(string name)
    {
        _name = name;
        _stage.Name = name + _index;
    }

    /// <summary>Places a model in front of the camera, at a distance that depends on the model's height.</summary>
    /// <param name="h">The model's height, in world units.</param>
    public void AttachObject(SceneObject model, float h)
    {
        _stage.Transform.Position = StagePosition;
        model.Transform.SetParent(_stage.Transform);
        (model.Transform.LocalPosition, model.Transform.Rotation) = (Vector3.Zero, Quaternion.Identity);
        _modelBounds = new Bounds(Vector3.Zero, new Vector3(h * 0.25f));
        if (_camera == null)
            return;

        _camera.CullingMask = Layers.MaskOf(LayerType.MODEL_LAYER);
        _camera.FieldOfView = FieldOfView;
        OrbitCamera(Quaternion.Identity);
    }

    /// <summary>Renders the objects at the world's origin instead of a model.</summary>
    public void AttachScene()
    {
        _stage.Transform.Position = Vector3.Zero;
        if (_camera == null)
            return;

        _camera.CullingMask = Layers.MaskOf(LayerType.MODEL_LAYER);
        (_camera.NearClip, _camera.FarClip) = (0.1f, 1000);
    }

    public void SetCameraPosition(float x, float y, float z)
    {
        if (_camera != null)
            _camera.Transform.LocalPosition = new Vector3(x, y, z);
    }

    /// <summary>Orbits the camera around the model. Angles are in degrees.</summary>
    public void SetCameraRotate(float x, float y, float z)
    {
        if (_camera != null)
            OrbitCamera(Quaternion.Euler(x, y, z));
    }

    /// <param name="size">Visible height in world units, for an orthographic camera.</param>
    public void SetCameraSize(float size)
    {
        if (_camera != null)
            _camera.OrthographicSize = size * 0.5f;
    }

    public void SetCameraParam(float px, float py, float pz, float rx, float ry, float rz, float fov)
    {
        if (_camera == null)
            return;

        PlaceCamera(new Vector3(px, py, pz), Quaternion.Euler(rx, ry, rz));
        _camera.FieldOfView = fov;
    }

    /// <summary>Renders the objects at the world's origin with an orthographic camera.</summary>
    public void SetOrthographicCamera(float px, float py, float pz, float rx, float ry, float rz, float near, float far)
    {
        _stage.Transform.Position = Vector3.Zero;
        if (_camera == null)
            return;

        _camera.CullingMask = Layers.MaskOf(LayerType.MODEL_LAYER);
        PlaceCamera(new Vector3(px, py, pz), Quaternion.Euler(rx, ry, rz));
        (_camera.IsOrthographic, _camera.NearClip, _camera.FarClip) = (true, near, far);
    }

    public void ResetOrthographicCamera()
    {
        if (_camera != null)
            _camera.IsOrthographic = false;
    }

    /// <param name="resetShader">Whether to reset the shader of the image's material to the default UI shader.</param>
    public void setTexture(RawImage image, bool resetShader)
    {
        image.Texture = _cameraTexture;
        if (resetShader && image.Material != null)
            image.Material.Shader = ShaderMgr.instance.FindShader("UI/Default");
    }

    public Camera GetCamera() => _camera;

    public SceneObject GetGameObject() => _stage;

    public void SetActive(bool active)
    {
        if (_stage != null)
            _stage.SetActive(active);
    }

    public bool IsActive() => _stage != null && _stage.ActiveSelf;

    /// <summary>Releases the texture, and destroys the camera together with its model.</summary>
    public void destory()
    {
        // The camera exists until the end of the frame. Without a target, it would clear the window.
        SetActive(false);
        if (_cameraTexture != null)
            _cameraTexture.Return();
        _cameraTexture = null;
        if (_camera != null)
            _camera.TargetTexture = null;
        if (_stage != null)
            _stage.Destroy();
    }

    public override string ToString() => _name + _index;

    private Camera CreateCamera()
    {
        _cameraTexture = RenderTexture.Rent(camera_width, camera_height, SampleCount);
        var holder = new SceneObject($"model{_index}-Camera") { Layer = ModelLayer };
        holder.Transform.SetParent(_stage.Transform);
        holder.Transform.LocalPosition = Vector3.Zero;
        var camera = UGUITools.AddMissingComponent<Camera>(holder);
        camera.TargetTexture = _cameraTexture;
        camera.BackgroundColor = Color.Clear;
        camera.CullingMask = Layers.MaskOf(LayerType.MODEL_LAYER);
        camera.DrawOrder = CameraDrawOrder;
        camera.FieldOfView = FieldOfView;
        return camera;
    }

    private void OrbitCamera(Quaternion rotation)
    {
        var radius = Math.Max(_modelBounds.Extents.Length(), 0.0001f);
        var distance = 5 * radius;
        PlaceCamera(_modelBounds.Center - Vector3.Transform(Vector3.UnitZ * distance, rotation), rotation);
        _camera.NearClip = (distance - radius) * 0.8f;
        _camera.FarClip = Math.Clamp(distance * 2, StageRadius, distance + StageRadius);
    }

    private void PlaceCamera(Vector3 position, Quaternion rotation) =>
        (_camera.Transform.LocalPosition, _camera.Transform.LocalRotation) = (position, rotation);
}
