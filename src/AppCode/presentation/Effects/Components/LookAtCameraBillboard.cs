namespace Game.Extend.Effect;

/// <summary>Looks at the camera.</summary>
public sealed class LookAtCameraBillboard : CameraBillboard
{
    private protected override void Face(Vector3 eye) => Transform.LookAt(eye);
}
