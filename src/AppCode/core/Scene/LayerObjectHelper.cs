/// <summary>
/// Moves and tilts its object along with another object by adjustable factors, which gives depth to the layers of a painted scene.
/// </summary>
public sealed class LayerObjectHelper : Component, ILateStep
{
    /// <summary>The object to follow.</summary>
    public Transform? attach_tran;

    // The followed object's local position at rest.
    public float attach_org_x;
    public float attach_org_y;

    /// <summary>Whether to move along with the followed object.</summary>
    public bool attach_move;

    // On each axis, this object's position is (movement of the followed object - org) * change.
    public float org_x;
    public float org_y;
    public float move_XChange;
    public float move_YChange;

    /// <summary>Whether to tilt along with the followed object.</summary>
    public bool attach_rotation;

    // On each axis, the tilt in degrees is org + change * (movement of the followed object - this object's position - spot).
    public float org_rotationX;
    public float org_rotationY;
    public float rotation_XChange;
    public float rotation_YChange;
    public float spot_X;
    public float spot_Y;

    void ILateStep.LateStep(in FrameTime time)
    {
        if (attach_tran == null)
            return;

        var offset = attach_tran.LocalPosition - new Vector3(attach_org_x, attach_org_y, 0);
        if (attach_move)
        {
            Transform.LocalPosition = new Vector3(
                (offset.X - org_x) * move_XChange, (offset.Y - org_y) * move_YChange, Transform.LocalPosition.Z);
        }

        if (attach_rotation)
        {
            var away = offset - Transform.Position - new Vector3(spot_X, spot_Y, 0);
            Transform.EulerAngles = new Vector3(
                org_rotationY + rotation_YChange * away.Y,
                org_rotationX + rotation_XChange * away.X,
                Transform.EulerAngles.Z);
        }
    }
}
