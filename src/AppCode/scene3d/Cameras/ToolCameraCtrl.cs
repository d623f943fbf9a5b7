namespace GameEngine.Utils;

/// <summary>Eases the current camera around a point or a followed object. Whoever uses it sets the wanted values and steps it.</summary>
public sealed class ToolCameraCtrl
{
    public const float default_distance = 70.5f;
    public const float default_angle = 45;
    public const float default_horAngle = 0;
    public const float default_fov = 28.15f;

    private static readonly Vector3 s_defaultOffset = Vector3.Zero;
    private static ToolCameraCtrl? s_instance;

    public float _destDistance = default_distance;

    /// <summary>Degrees downwards.</summary>
    public float _destAngle = default_angle;
    public float _destHorAngle = default_horAngle;
    public float _destFov = default_fov;
    public Vector3 _destPos;

    /// <summary>Added to the followed object's place.</summary>
    public Vector3 _destOffset = s_defaultOffset;

    /// <summary>This and the next three: how much of the way is made in a second.</summary>
    public float movementAxisDamping = 2;
    public float distanceDamping = 1;
    public float rotateHDamping = 2;
    public float rotateVDamping = 2;

    private Transform? _target;
    private Vector3 _axisPosition;
    private float _curDistance;
    private float _curAngle;
    private float _curHorAngle;
    private float _curFov;

    public static ToolCameraCtrl Instance => s_instance ??= new ToolCameraCtrl();

    public bool IsLock { get; private set; }

    /// <summary>Whether the step does anything.</summary>
    public bool Useable { get; set; }

    public void LockTarget(Transform? target)
    {
        _target = target;
        IsLock = target != null;
    }

    /// <summary>Starts from where the current camera stands.</summary>
    public void UseOrgPosReset(Vector3 pos)
    {
        _axisPosition = pos;
        var view = CameraUtils.GetCameraDistAngle(pos);
        (_curAngle, _curHorAngle, _curDistance) = (view.X, view.Y, view.Z);
    }

    public void Reset()
    {
        _axisPosition = _destPos;
        _curDistance = _destDistance;
        _curAngle = _destAngle;
        _curHorAngle = _destHorAngle;
        _curFov = _destFov;
    }

    public void Update()
    {
        if (!Useable || CameraUtils.GetCurCameraObj() is not SceneObject camera)
            return;

        var time = RealTime.deltaTime;
        _curAngle = Ease(NearTurn(_curAngle, _destAngle), _destAngle, rotateVDamping * time);
        _curHorAngle = Ease(NearTurn(_curHorAngle, _destHorAngle), _destHorAngle, rotateHDamping * time);
        var pivot = !IsLock ? _destPos : _target != null ? _target.Position + _destOffset : _axisPosition;
        _axisPosition += (pivot - _axisPosition) * Math.Clamp(movementAxisDamping * time, 0, 1);
        _curDistance = Ease(_curDistance, _destDistance, distanceDamping * time);

        var turn = Quaternion.Euler(_curAngle, _curHorAngle, 0);
        camera.Transform.LocalPosition = _axisPosition + Vector3.Transform(new Vector3(0, 0, -_curDistance), turn);
        camera.Transform.LocalRotation = turn;

        _curFov = Ease(_curFov, _destFov, 2 * time);
        if (_curFov <= 0)
            _curFov = 1;
        if (camera.GetComponent<Camera>() is Camera lens)
            lens.FieldOfView = _curFov;

        var shadow = _axisPosition + Vector3.Transform(new Vector3(0, 0, -50), Quaternion.Euler(45, 60, 0));
        ProjShadowHelper.BindProjShadowPos(shadow.X, shadow.Y, shadow.Z);
    }

    /// <summary>Where a camera stands that looks at a point from an angle (pitch, yaw, roll) and a distance.</summary>
    public static void GetCameraParam(Vector3 lock_pos, Vector3 hv_angle, float dist, out Vector3 ret_pos, out Vector3 euler_rot)
    {
        ret_pos = lock_pos + Vector3.Transform(new Vector3(0, 0, -dist), Quaternion.Euler(hv_angle));
        euler_rot = Quaternion.Euler(hv_angle.X, hv_angle.Y, 0).ToEuler();
    }

    /// <summary>The same angle, counted so that the way to the wanted one is the shorter.</summary>
    private static float NearTurn(float angle, float wanted) =>
        Math.Abs(angle - wanted) <= 180 ? angle : angle < wanted ? angle + 360 : angle - 360;

    private static float Ease(float from, float to, float part) => from + (to - from) * Math.Clamp(part, 0, 1);
}
