/// <summary>Turns a model by dragging over an element, and tells clicks that did not move.</summary>
[LuaVisible]
public sealed class USpinModel : AllEventsTrigger
{
    /// <summary>Half a turn of the camera around the model, in radians.</summary>
    private const float HalfTurn = 3.14f;

    /// <summary>What is turned; none is the component's own object.</summary>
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

        var turned = target != null ? target : Transform;
        turned.LocalRotation = Quaternion.AroundY(-0.5f * eventData.Delta.X * speed) * turned.LocalRotation;
    }

    public override void OnPointerClick(PointerEvent eventData)
    {
        base.OnPointerClick(eventData);
        if (eventData.Button == 0 && !eventData.IsDragging && !IgnoreClick(eventData.Position, eventData.PressPosition))
            onClick.Invoke();
    }

    /// <summary>Whether the pointer went too far right or up for a click.</summary>
    public bool IgnoreClick(Vector2 position, Vector2 pressPosition) =>
        position.X - pressPosition.X > _clickThresholdX || position.Y - pressPosition.Y > _clickThresholdY;

    /// <summary>The pixels that a click may move right and up.</summary>
    public void SetClickIgnoreThreshold(int x, int y) => (_clickThresholdX, _clickThresholdY) = (x, y);

    /// <summary>Chooses the model and lets the camera look at its face.</summary>
    public void SetTarget(Transform? target, Camera? camera)
    {
        this.target = target;
        if (target == null || camera == null)
            return;

        watchCamera = camera;
        _cameraPosition = camera.Transform.Position;
        var way = target.Position - _cameraPosition;
        _radius = MathF.Sqrt(way.X * way.X + way.Z * way.Z);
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
