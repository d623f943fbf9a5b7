namespace Game.Extend.Effect;

/// <summary>Turns to the camera, but stays upright.</summary>
public sealed class LookAtCameraBillBoardY : CameraBillboard
{
    private protected override void Face(Vector3 eye) => Transform.LookAt(eye with { Y = Transform.Position.Y });
}
