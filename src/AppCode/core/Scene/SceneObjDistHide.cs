using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Shows what hangs directly under its object only while the game's camera is near. Distances are world units.</summary>
public sealed class SceneObjDistHide : Component, ILateStep
{
    /// <summary>The greatest distance beyond <see cref="camera_len"/>; 0 switches the component off.</summary>
    public float hide_dist = 5;

    /// <summary>The distance that the camera always has.</summary>
    public float camera_len = 18;

    /// <summary>Shorter moves of the camera change nothing.</summary>
    private const float LeastMove = 0.5f;

    private Transform[] _children = [];
    private Transform? _camera;
    private Vector3 _lastPlace;

    void ILateStep.LateStep(in FrameTime time)
    {
        if (_camera == null || hide_dist <= 0 || Vector3.Distance(_camera.Position, _lastPlace) <= LeastMove)
            return;

        _lastPlace = _camera.Position;
        foreach (var child in _children)
        {
            if (child != null)
                child.SceneObject.SetActive(hide_dist > Vector3.Distance(_lastPlace, child.Position) - camera_len);
        }
    }

    protected override void OnCreated()
    {
        var camera = CameraUtils.GetCameraObj(GameCameraType.Camera_3D);
        _camera = camera != null ? camera.Transform : null;
        _children = [.. Enumerable.Range(0, Transform.ChildCount).Select(Transform.GetChild)];
    }
}
