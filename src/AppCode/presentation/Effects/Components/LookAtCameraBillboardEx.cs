namespace Game.Extend.Effect;

/// <summary>Shows the camera its upper side.</summary>
public sealed class LookAtCameraBillboardEx : CameraBillboard
{
    private protected override void Face(Vector3 eye)
    {
        Transform.LookAt(eye);
        Transform.Rotate(Transform.Right, 90);
    }
}
