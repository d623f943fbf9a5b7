using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>Shows the direct children of its object only while the map's camera is near. Distances are in world units.</summary>
public sealed class SceneObjDistHide : Component, ILateStep
{
    /// <summary>Shorter movements of the camera are ignored.</summary>
    private const float MinCameraMoveDistance = 0.5f;

    /// <summary>
    /// Children are hidden if their distance from the camera exceeds this value plus <see cref="camera_len"/>. 0 disables the component.
    /// </summary>
    public float hide_dist = 5;

    /// <summary>The camera's minimum distance from the scene.</summary>
    public float camera_len = 18;

    private Transform[] _children = [];
    private Transform? _camera;
    private Vector3 _lastCameraPosition;

    void ILateStep.LateStep(in FrameTime time)
    {
        if (_camera == null || hide_dist <= 0 || Vector3.Distance(_camera.Position, _lastCameraPosition) <= MinCameraMoveDistance)
            return;

        _lastCameraPosition = _camera.Position;
        foreach (var child in _children)
        {
            if (child != null)
                child.SceneObject.SetActive(hide_dist > Vector3.Distance(_lastCameraPosition, child.Position) - camera_len);
        }
    }

    protected override void OnCreated()
    {
        var camera = CameraUtils.GetCameraObj(GameCameraType.Camera_3D);
        _camera = camera != null ? camera.Transform : null;
        _children = [.. Enumerable.Range(0, Transform.ChildCount).Select(Transform.GetChild)];
    }
}
