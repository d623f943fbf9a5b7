namespace GameEngine.Utils;

/// <summary>Knows the map's and the city's cameras, and which of them the player looks through.</summary>
[LuaVisible]
public static partial class CameraUtils
{
    private const float MapFarClip = 1200;

    public static GameCameraType curCameraType;

    private static SceneObject? _3dCamera;
    private static SceneObject? _mainCityCamera;

    public static SceneObject? GetCurCameraObj() => GetCameraObj(curCameraType);

    public static Camera? GetCurCamera() => GetCurCameraObj() is SceneObject found ? found.GetComponent<Camera>() : null;

    public static SceneObject? GetCameraObj(GameCameraType type)
    {
        var found = type switch
        {
            GameCameraType.Camera_MainCity => _mainCityCamera,
            GameCameraType.Camera_3D => _3dCamera,
            _ => null,
        };
        return found != null ? found : null;
    }

    public static void InitCamera()
    {
        curCameraType = GameCameraType.None;
        _3dCamera = SceneObject.Find("3DCamera");
        SetCameraType(GameCameraType.Camera_3D);
    }

    public static void InitMainCityCamera(SceneObject camera_obj) => _mainCityCamera = camera_obj;

    public static void SetCameraType(GameCameraType camera_type)
    {
        if (camera_type == curCameraType)
            return;

        curCameraType = camera_type;
        if (camera_type == GameCameraType.Camera_MainCity)
            ShowCity();
        else if (camera_type == GameCameraType.Camera_3D)
            ShowMap();

        EventDispatcher.TriggerLuaEvent("CameraTypeChange", camera_type);
    }

    /// <summary>Lets the map's camera draw nothing, or the world again.</summary>
    public static void Set3DCameraCullMaskState(bool is_empty)
    {
        if (GetCameraObj(GameCameraType.Camera_3D) is not SceneObject found || found.GetComponent<Camera>() is not Camera camera)
            return;

        camera.CullingMask = is_empty
            ? 0
            : Layers.MaskOf("Default", "hero", "mainRole", "monster", "ignoreMon", "Ground", "Bound", "GRONDEL", "MapObject");
    }

    public static void ChangeCameraPos(float x, float y, float z) =>
        _3dCamera!.Transform.LocalPosition = new Vector3(x, y, z);

    public static void ChangeCameraRotate(int x, int y, int z) =>
        _3dCamera!.Transform.LocalEulerAngles = new Vector3(x, y, z);

    public static void BindCamera(Transform? parent, bool worldPositionStays) =>
        _3dCamera!.Transform.SetParent(parent, worldPositionStays);

    public static void BindCameraToObj(Transform? parent, Vector3 rotation)
    {
        var camera = _3dCamera!.Transform;
        camera.SetParent(parent, keepWorldPlace: false);
        camera.LocalEulerAngles = rotation;
        camera.LocalPosition = Vector3.Zero;
    }

    private static void ShowCity()
    {
        if (_mainCityCamera == null)
        {
            GameLogger.Error("主城地图的镜头未就绪");
            return;
        }

        if (_3dCamera != null)
            _3dCamera.SetActive(false);
        _mainCityCamera.SetActive(true);
    }

    private static void ShowMap()
    {
        _3dCamera!.SetActive(true);
        if (GetCurCamera() is Camera camera)
            camera.FarClip = MapFarClip;
        if (_mainCityCamera != null)
            _mainCityCamera.SetActive(false);
    }
}
