namespace Game.Extend.Effect;

/// <summary>Turns the upper side of its object toward the camera.</summary>
public sealed class LookAtCameraBillboardEx : CameraBillboard
{
    private protected override void FaceCamera(Vector3 cameraPosition)
    {
        Transform.LookAt(cameraPosition);
        Transform.Rotate(Transform.Right, 90);
    }
}
