/*
 * Caches the main camera, looking it up again after each enabling or while none is found, and
 * passes its position to FaceCamera every late step.
 */
namespace Game.Extend.Effect;

/// <summary>Base class of components that face the main camera.</summary>
public abstract class CameraBillboard : Component, ILateStep
{
    private Camera? _camera;

    void ILateStep.LateStep(in FrameTime time)
    {
        if (_camera == null)
            _camera = Camera.Main;
        if (_camera != null)
            FaceCamera(_camera.Transform.Position);
    }

    private protected abstract void FaceCamera(Vector3 cameraPosition);

    protected override void OnEnabled() => _camera = null;
}
