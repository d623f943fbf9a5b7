namespace Game.Extend.Effect;

/// <summary>Turns its upper side to the camera.</summary>
public sealed class LookAtCameraBillboardEx : CameraBillboard
{
    private protected override void Face(Vector3 eye)
    {
        Transform.LookAt(eye);
        Transform.Rotate(Transform.Right, 90);
    }
}
