namespace Game.Extend.Effect;

/// <summary>Turns its object toward the camera, but keeps it upright.</summary>
public sealed class LookAtCameraBillBoardY : CameraBillboard
{
    private protected override void FaceCamera(Vector3 cameraPosition) =>
        Transform.LookAt(cameraPosition with { Y = Transform.Position.Y });
}
