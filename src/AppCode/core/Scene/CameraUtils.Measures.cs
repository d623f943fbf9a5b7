namespace GameEngine.Utils;

public static partial class CameraUtils
{
    private const float ShortestView = 0.01f;

    /// <summary>
    /// Gets the ground position at the center of the view, the camera's pitch and yaw, its distance to that position, and its field of
    /// view.
    /// </summary>
    public static void CalcCurCameraDistAngle(out Vector3 axis_pos, out Vector4 angle_dist_fov)
    {
        axis_pos = Vector3.Zero;
        angle_dist_fov = Vector4.Zero;
        if (GetCurCamera() is not Camera camera
            || !Engine.Current.Collisions.CastRay(
                new Ray(camera.Transform.Position, camera.Transform.Forward), out var hit,
                layerMask: LayerType.GetLayerMask(LayerType.LAYER_GROUND)))
        {
            GameLogger.Error("当前相机无法获取地面碰撞点");
            return;
        }

        axis_pos = hit.Point;
        var view = Measure(camera.Transform.Position, hit.Point);
        if (view != Vector3.Zero)
            angle_dist_fov = new Vector4(view, camera.FieldOfView);
    }

    /// <summary>Pitch, yaw and distance from the current camera to a point. All are zero if the camera is at that point.</summary>
    public static Vector3 GetCameraDistAngle(Vector3 start_pos) =>
        GetCurCameraObj() is SceneObject camera ? Measure(camera.Transform.LocalPosition, start_pos) : Vector3.Zero;

    private static Vector3 Measure(Vector3 eye, Vector3 point)
    {
        var offset = point - eye;
        if (offset.Length() < ShortestView)
            return Vector3.Zero;

        var angles = Quaternion.LookRotation(offset).ToEuler();
        return new Vector3(angles.X, angles.Y, offset.Length());
    }
}
