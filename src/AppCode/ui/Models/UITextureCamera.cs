using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>Films a model far off in the world, for a picture on a screen.</summary>
[LuaVisible]
public sealed class UITextureCamera
{
    private const int Samples = 4;
    private const float CameraDepth = 3;
    private const float FieldOfView = 30;
    private const float FarClip = 50;

    private readonly uint _index;
    private readonly SceneObject _stage;

    private RenderTexture? _cameraTexture;
    private Camera _camera;
    private string _name;
    private Bounds _modelBounds;

    /// <param name="i">Gives each model a spot of its own in the world.</param>
    /// <param name="depth">Bits a pixel for depth; kept with the size, without effect.</param>
    [LuaVisible(false)]
    public UITextureCamera(string name, uint i, SceneObject root, int w, int h, int depth)
    {
        (_index, _name, camera_width, camera_height, camera_depth) = (i, name, w, h, depth);
        _stage = new SceneObject(name + i) { Layer = ModelLayer };
        _stage.Transform.SetParent(root.Transform);
        _stage.Transform.Position = Spot;
        _camera = SetUpCamera();
    }

    public int camera_width { get; }

    public int camera_height { get; }

    public int camera_depth { get; }

    public Camera camera => _camera;

    [LuaVisible(false)]
    public string CurrentName => _name;

    private static int ModelLayer => Layers.IndexOf(LayerType.MODEL_LAYER);

    private Vector3 Spot => new(_index * 100f, 100, 0.29f);

    [LuaVisible(false)]
    public void ResetName(string name)
    {
        _name = name;
        _stage.Name = name + _index;
    }

    /// <summary>Puts a model before the camera, which moves back until it sees all of it.</summary>
    /// <param name="h">The model's height.</param>
    public void AttachObject(SceneObject model, float h)
    {
        _stage.Transform.Position = Spot;
        model.Transform.SetParent(_stage.Transform);
        (model.Transform.LocalPosition, model.Transform.Rotation) = (Vector3.Zero, Quaternion.Identity);
        _modelBounds = new Bounds(Vector3.Zero, new Vector3(h * 0.25f));
        if (_camera == null)
            return;

        _camera.CullingMask = Layers.MaskOf(LayerType.MODEL_LAYER);
        _camera.FieldOfView = FieldOfView;
        LookFrom(Quaternion.Identity);
    }

    /// <summary>Films what stands at the world's origin.</summary>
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

    /// <summary>Looks at the model from another side, in degrees.</summary>
    public void SetCameraRotate(float x, float y, float z)
    {
        if (_camera != null)
            LookFrom(Quaternion.Euler(x, y, z));
    }

    /// <param name="size">The visible height of an orthographic camera.</param>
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

    /// <param name="resetShader">Whether the picture's material takes the plain shader.</param>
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

    /// <summary>Ends the camera and the model before it.</summary>
    public void destory()
    {
        if (_cameraTexture != null)
            _cameraTexture.GiveBack();
        _cameraTexture = null;
        if (_camera != null)
            _camera.Target = null;
        if (_stage != null)
            _stage.Destroy();
    }

    public override string ToString() => _name + _index;

    private Camera SetUpCamera()
    {
        _cameraTexture = RenderTexture.Take(camera_width, camera_height, Samples);
        var holder = new SceneObject($"model{_index}-Camera") { Layer = ModelLayer };
        holder.Transform.SetParent(_stage.Transform);
        holder.Transform.LocalPosition = Vector3.Zero;
        var made = UGUITools.AddMissingComponent<Camera>(holder);
        made.Target = _cameraTexture;
        made.Background = Color.Clear;
        made.CullingMask = Layers.MaskOf(LayerType.MODEL_LAYER);
        made.Depth = CameraDepth;
        made.FieldOfView = FieldOfView;
        return made;
    }

    private void LookFrom(Quaternion turn)
    {
        var radius = Math.Max(_modelBounds.Extents.Length(), 0.0001f);
        var distance = 5 * radius;
        PlaceCamera(_modelBounds.Center - Vector3.Transform(Vector3.UnitZ * distance, turn), turn);
        (_camera.NearClip, _camera.FarClip) = ((distance - radius) * 0.8f, FarClip);
    }

    private void PlaceCamera(Vector3 position, Quaternion turn) =>
        (_camera.Transform.LocalPosition, _camera.Transform.LocalRotation) = (position, turn);
}
