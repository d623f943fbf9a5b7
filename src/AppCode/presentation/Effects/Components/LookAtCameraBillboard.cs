namespace Game.Extend.Effect;

/// <summary>Turns its object toward the camera.</summary>
public sealed class LookAtCameraBillboard : CameraBillboard
{
    private protected override void FaceCamera(Vector3 cameraPosition) => Transform.LookAt(cameraPosition);
}
