namespace GameEngine.Utils;

/// <summary>Moves the current camera smoothly around a point or a followed object. Callers set target values and call Update.</summary>
public sealed class ToolCameraCtrl
{
    public const float default_distance = 70.5f;
    public const float default_angle = 45;
    public const float default_horAngle = 0;
    public const float default_fov = 28.15f;

    private static readonly Vector3 s_defaultOffset = Vector3.Zero;
    private static ToolCameraCtrl? s_instance;

    public float _destDistance = default_distance;

    /// <summary>The downward pitch in degrees.</summary>
    public float _destAngle = default_angle;

    /// <summary>The yaw in degrees.</summary>
    public float _destHorAngle = default_horAngle;

    public float _destFov = default_fov;
    public Vector3 _destPos;

    /// <summary>The offset from the followed object.</summary>
    public Vector3 _destOffset = s_defaultOffset;

    // Smoothing rates per second. Higher values reach the target sooner.
    public float movementAxisDamping = 2;
    public float distanceDamping = 1;
    public float rotateHDamping = 2;
    public float rotateVDamping = 2;

    private Transform? _target;
    private Vector3 _pivotPosition;
    private float _curDistance;
    private float _curAngle;
    private float _curHorAngle;
    private float _curFov;

    public static ToolCameraCtrl Instance => s_instance ??= new ToolCameraCtrl();

    public bool IsLock { get; private set; }

    /// <summary>Whether <see cref="Update"/> moves the camera.</summary>
    public bool Useable { get; set; }

    public void LockTarget(Transform? target)
    {
        _target = target;
        IsLock = target != null;
    }

    /// <summary>Starts the movement to the target values at the current camera's position.</summary>
    /// <param name="pos">The point around which the camera turns at first.</param>
    public void UseOrgPosReset(Vector3 pos)
    {
        _pivotPosition = pos;
        var view = CameraUtils.GetCameraDistAngle(pos);
        (_curAngle, _curHorAngle, _curDistance) = (view.X, view.Y, view.Z);
    }

    public void Reset()
    {
        _pivotPosition = _destPos;
        _curDistance = _destDistance;
        _curAngle = _destAngle;
        _curHorAngle = _destHorAngle;
        _curFov = _destFov;
    }

    public void Update()
    {
        if (!Useable || CameraUtils.GetCurCameraObj() is not SceneObject cameraObj)
            return;

        var time = RealTime.deltaTime;
        _curAngle = Lerp(UnwrapAngle(_curAngle, _destAngle), _destAngle, rotateVDamping * time);
        _curHorAngle = Lerp(UnwrapAngle(_curHorAngle, _destHorAngle), _destHorAngle, rotateHDamping * time);
        var pivot = !IsLock ? _destPos : _target != null ? _target.Position + _destOffset : _pivotPosition;
        _pivotPosition += (pivot - _pivotPosition) * Math.Clamp(movementAxisDamping * time, 0, 1);
        _curDistance = Lerp(_curDistance, _destDistance, distanceDamping * time);

        var rotation = Quaternion.Euler(_curAngle, _curHorAngle, 0);
        cameraObj.Transform.LocalPosition = _pivotPosition + Vector3.Transform(new Vector3(0, 0, -_curDistance), rotation);
        cameraObj.Transform.LocalRotation = rotation;

        _curFov = Lerp(_curFov, _destFov, 2 * time);
        if (_curFov <= 0)
            _curFov = 1;
        if (cameraObj.GetComponent<Camera>() is Camera camera)
            camera.FieldOfView = _curFov;

        var shadow = _pivotPosition + Vector3.Transform(new Vector3(0, 0, -50), Quaternion.Euler(45, 60, 0));
        ProjShadowHelper.BindProjShadowPos(shadow.X, shadow.Y, shadow.Z);
    }

    /// <summary>Calculates the position of a camera that looks at a point from an angle (pitch, yaw, roll) and a distance.</summary>
    public static void GetCameraParam(Vector3 lock_pos, Vector3 hv_angle, float dist, out Vector3 ret_pos, out Vector3 euler_rot)
    {
        ret_pos = lock_pos + Vector3.Transform(new Vector3(0, 0, -dist), Quaternion.Euler(hv_angle));
        euler_rot = Quaternion.Euler(hv_angle.X, hv_angle.Y, 0).ToEuler();
    }

    /// <summary>Adds or subtracts a full turn if that brings the angle closer to the target.</summary>
    private static float UnwrapAngle(float angle, float target) =>
        Math.Abs(angle - target) <= 180 ? angle : angle < target ? angle + 360 : angle - 360;

    private static float Lerp(float from, float to, float fraction) => from + (to - from) * Math.Clamp(fraction, 0, 1);
}
