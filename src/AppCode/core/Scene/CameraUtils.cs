namespace GameEngine.Utils;

/// <summary>Manages the cameras of the map and the city. Only one of them is active.</summary>
[LuaVisible]
public static class CameraUtils
{
    private const float MapFarClip = 1200;
    private const float MinViewDistance = 0.01f;

    public static GameCameraType curCameraType;

    private static SceneObject? s_mapCamera;
    private static SceneObject? s_cityCamera;

    public static SceneObject? GetCurCameraObj() => GetCameraObj(curCameraType);

    public static Camera? GetCurCamera() => GetCurCameraObj() is SceneObject found ? found.GetComponent<Camera>() : null;

    public static SceneObject? GetCameraObj(GameCameraType type)
    {
        var found = type switch
        {
            GameCameraType.Camera_MainCity => s_cityCamera,
            GameCameraType.Camera_3D => s_mapCamera,
            _ => null,
        };
        return found != null ? found : null;
    }

    public static void InitCamera()
    {
        curCameraType = GameCameraType.None;
        if (SceneObject.Find("3DCamera") is SceneObject found)      // not found while it is inactive, such as in the city
            s_mapCamera = found;
        SetCameraType(GameCameraType.Camera_3D);
    }

    public static void InitMainCityCamera(SceneObject camera_obj) => s_cityCamera = camera_obj;

    public static void SetCameraType(GameCameraType camera_type)
    {
        if (camera_type == curCameraType)
            return;

        curCameraType = camera_type;
        if (camera_type == GameCameraType.Camera_MainCity)
            ActivateCityCamera();
        else if (camera_type == GameCameraType.Camera_3D)
            ActivateMapCamera();

        EventDispatcher.TriggerLuaEvent("CameraTypeChange", camera_type);
    }

    /// <summary>Makes the map's camera render nothing, or restores its layers.</summary>
    public static void Set3DCameraCullMaskState(bool is_empty)
    {
        if (GetCameraObj(GameCameraType.Camera_3D) is not SceneObject found || found.GetComponent<Camera>() is not Camera camera)
            return;

        camera.CullingMask = is_empty
            ? 0
            : Layers.MaskOf("Default", "hero", "mainRole", "monster", "ignoreMon", "Ground", "Bound", "GRONDEL", "MapObject");
    }

    public static void ChangeCameraPos(float x, float y, float z) =>
        s_mapCamera!.Transform.LocalPosition = new Vector3(x, y, z);

    public static void ChangeCameraRotate(int x, int y, int z) =>
        s_mapCamera!.Transform.LocalEulerAngles = new Vector3(x, y, z);

    public static void BindCamera(Transform? parent, bool worldPositionStays) =>
        s_mapCamera!.Transform.SetParent(parent, worldPositionStays);

    public static void BindCameraToObj(Transform? parent, Vector3 rotation)
    {
        var camera = s_mapCamera!.Transform;
        camera.SetParent(parent, keepWorldPosition: false);
        camera.LocalEulerAngles = rotation;
        camera.LocalPosition = Vector3.Zero;
    }

    /// <summary>
    /// Gets the ground position at the center of the view, the camera's pitch and yaw, its distance to that position, and its field of
    /// view.
    /// </summary>
    public static void CalcCurCameraDistAngle(out Vector3 axis_pos, out Vector4 angle_dist_fov)
    {
        axis_pos = Vector3.Zero;
        angle_dist_fov = Vector4.Zero;
        if (GetCurCamera() is not Camera camera
            || !Engine.Current.Collisions.Raycast(
                new Ray(camera.Transform.Position, camera.Transform.Forward), out var hit,
                layerMask: LayerType.GetLayerMask(LayerType.LAYER_GROUND)))
        {
            GameLogger.Error("当前相机无法获取地面碰撞点");
            return;
        }

        axis_pos = hit.Point;
        var view = GetAnglesAndDistance(camera.Transform.Position, hit.Point);
        if (view != Vector3.Zero)
            angle_dist_fov = new Vector4(view, camera.FieldOfView);
    }

    /// <summary>Pitch, yaw and distance from the current camera to a point. All are zero if the camera is at that point.</summary>
    public static Vector3 GetCameraDistAngle(Vector3 start_pos) =>
        GetCurCameraObj() is SceneObject camera ? GetAnglesAndDistance(camera.Transform.LocalPosition, start_pos) : Vector3.Zero;

    private static void ActivateCityCamera()
    {
        if (s_cityCamera == null)
        {
            GameLogger.Error("主城地图的镜头未就绪");
            return;
        }

        if (s_mapCamera != null)
            s_mapCamera.SetActive(false);
        s_cityCamera.SetActive(true);
    }

    private static void ActivateMapCamera()
    {
        s_mapCamera!.SetActive(true);
        if (GetCurCamera() is Camera camera)
            camera.FarClip = MapFarClip;
        if (s_cityCamera != null)
            s_cityCamera.SetActive(false);
    }

    private static Vector3 GetAnglesAndDistance(Vector3 eye, Vector3 point)
    {
        var offset = point - eye;
        if (offset.Length() < MinViewDistance)
            return Vector3.Zero;

        var angles = Quaternion.LookRotation(offset).ToEuler();
        return new Vector3(angles.X, angles.Y, offset.Length());
    }
}

[LuaVisible]
public enum GameCameraType
{
    None,
    Camera_3D,
    Camera_MainCity,
}
