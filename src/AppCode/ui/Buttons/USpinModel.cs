/// <summary>Rotates a model when the player drags over an element. Also reports clicks that didn't move the pointer.</summary>
[LuaVisible]
public sealed class USpinModel : AllEventsTrigger
{
    /// <summary>180 degrees in radians, rounded.</summary>
    private const float HalfTurn = 3.14f;

    /// <summary>The model to rotate. If null, the component's own object is rotated.</summary>
    public Transform? target;

    public Camera? watchCamera;
    public float speed = 1;
    public ListenerList onClick = new();

    private float _angle;
    private float _radius;
    private Vector3 _cameraPosition;
    private int _clickThresholdX = 3;
    private int _clickThresholdY = 3;

    public override void OnDrag(PointerEvent eventData)
    {
        base.OnDrag(eventData);
        if (eventData.Button != 0)
            return;

        var model = target != null ? target : Transform;
        model.LocalRotation = Quaternion.AroundY(-0.5f * eventData.Delta.X * speed) * model.LocalRotation;
    }

    public override void OnPointerClick(PointerEvent eventData)
    {
        base.OnPointerClick(eventData);
        if (eventData.Button == 0 && !eventData.IsDragging && !IgnoreClick(eventData.Position, eventData.PressPosition))
            onClick.Invoke();
    }

    /// <summary>Whether the pointer moved too far to the right or up to count as a click.</summary>
    public bool IgnoreClick(Vector2 position, Vector2 pressPosition) =>
        position.X - pressPosition.X > _clickThresholdX || position.Y - pressPosition.Y > _clickThresholdY;

    /// <summary>Sets how many pixels the pointer may move to the right and up during a click.</summary>
    public void SetClickIgnoreThreshold(int x, int y) => (_clickThresholdX, _clickThresholdY) = (x, y);

    /// <summary>Sets the model to rotate, and points the camera at its front.</summary>
    public void SetTarget(Transform? target, Camera? camera)
    {
        this.target = target;
        if (target == null || camera == null)
            return;

        watchCamera = camera;
        _cameraPosition = camera.Transform.Position;
        var offset = target.Position - _cameraPosition;
        _radius = MathF.Sqrt(offset.X * offset.X + offset.Z * offset.Z);
        _angle = HalfTurn;
        target.LocalRotation = Quaternion.AroundY(180);
        PlaceCamera(_radius, _angle, camera.Transform, target);
    }

    private void PlaceCamera(float radius, float angle, Transform camera, Transform target)
    {
        camera.Position = _cameraPosition + new Vector3(MathF.Sin(angle) * radius, 0, MathF.Cos(angle) * radius);
        camera.LookAt(target.Position);
        camera.Position += Vector3.UnitY;
    }
}
