/// <summary>Rotates a model when the player drags over an element. Also reports clicks on the element.</summary>
[LuaVisible]
public sealed class USpinModel : EventTrigger
{
    /// <summary>Direction in which <see cref="SetTarget"/> moves the camera, in radians from the Z axis. About 180 degrees.</summary>
    private const float CameraMoveAngle = 3.14f;

    /// <summary>The model to rotate. If null, the component's own object is rotated.</summary>
    public Transform? target;

    public Camera? watchCamera;
    public float speed = 1;
    public ListenerList onClick = new();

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

    /// <summary>
    /// Sets the model to rotate, and turns it to 180 degrees around the Y axis. Moves the camera along the negative Z axis by its
    /// horizontal distance from the model, points it at the model, and then raises it by one unit.
    /// </summary>
    public void SetTarget(Transform? target, Camera? camera)
    {
        this.target = target;
        if (target == null || camera == null)
            return;

        watchCamera = camera;
        var cameraPosition = camera.Transform.Position;
        var offset = target.Position - cameraPosition;
        var distance = MathF.Sqrt(offset.X * offset.X + offset.Z * offset.Z);
        target.LocalRotation = Quaternion.AroundY(180);
        camera.Transform.Position = cameraPosition + new Vector3(MathF.Sin(CameraMoveAngle), 0, MathF.Cos(CameraMoveAngle)) * distance;
        camera.Transform.LookAt(target.Position);
        camera.Transform.Position += Vector3.UnitY;
    }
}
