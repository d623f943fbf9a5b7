using GameEngine.Utils;

namespace GameEngine.GameUse;

/// <summary>Keeps many UI elements over objects in the world, in one pass per frame.</summary>
[LuaVisible]
public sealed class UIFollowTargetMgr
{
    private static readonly SessionSingleton<UIFollowTargetMgr> s_instance = new(static () => new UIFollowTargetMgr());

    /// <summary>Off-screen position of elements that are out of view.</summary>
    private static readonly Vector3 s_offscreenPosition = new(-20000, -20000, 0);

    private readonly Dictionary<int, UIFollowTargetInfo> _bindings = [];
    private readonly List<int> _endedBindingKeys = [];

    /// <summary>The current game camera. Looked up again when the type of camera changes.</summary>
    private Camera? _gameCamera;
    private GameCameraType _gameCameraType;

    private Camera? _uiCamera;

    private UIFollowTargetMgr()
    {
    }

    public static UIFollowTargetMgr instance => s_instance.Value;

    internal static UIFollowTargetMgr? InstanceOrNull => s_instance.ValueOrNull;

    /// <param name="offset">Offset from the object's position, in world space.</param>
    /// <param name="out_remove_bind">Whether to remove the binding when the element leaves the view.</param>
    public void BindWorldObj(SceneObject? ui_object, SceneObject? world_object, Vector3 offset, bool out_remove_bind) =>
        BindObject(ui_object, world_object, offset, out_remove_bind);

    /// <param name="out_remove_bind">Whether to remove the binding when the element leaves the view.</param>
    public void BindWorldPos(SceneObject? ui_object, Vector3 world_pos, bool out_remove_bind)
    {
        FindUICamera();
        if (ui_object == null)
            return;

        var info = GetOrAddBinding(ui_object);
        (info.bind_object, info.world_pos, info.out_remove_bind) = (false, world_pos, out_remove_bind);
    }

    /// <summary>
    /// Follows an object that a camera renders to a texture. The element must be a child of the image that shows the texture.
    /// </summary>
    public void BindModelRTObj(
        SceneObject? ui_object, SceneObject? world_object, Vector3 offset, Camera? model_camera, Vector2 model_tex_wh)
    {
        if (BindObject(ui_object, world_object, offset, false) is { } info)
            (info.model_camera, info.model_tex_wh) = (model_camera, model_tex_wh);
    }

    public void UnBind(SceneObject? ui_object)
    {
        if (ui_object != null)
            _bindings.Remove(ui_object.InstanceId);
    }

    /// <summary>Moves all elements to their targets.</summary>
    public void LateUpdate()
    {
        if (_bindings.Count == 0)
            return;

        _endedBindingKeys.Clear();
        var projector = new FollowTargetProjector(GetGameCamera(), _uiCamera);
        foreach (var (key, info) in _bindings)
        {
            if (!Follow(info, ref projector))
                _endedBindingKeys.Add(key);
        }

        foreach (var key in _endedBindingKeys)
            _bindings.Remove(key);
    }

    public Camera? GetUICamera() => _uiCamera;

    public Camera? GetGameCamera()
    {
        if (_gameCamera == null || _gameCameraType != CameraUtils.curCameraType)
            (_gameCamera, _gameCameraType) = (CameraUtils.GetCurCamera(), CameraUtils.curCameraType);
        return _gameCamera;
    }

    /// <summary>
    /// Returns where a ray from the game camera hits the world's bounds, or the origin if it misses them. The ray doesn't pass through the
    /// element itself, because the element's screen position is scaled down to the upper right quarter of the view.
    /// </summary>
    public Vector3 CalcUIObjGroundPos(SceneObject ui_object)
    {
        FindUICamera();
        if (_uiCamera == null || _gameCamera == null)
            return Vector3.Zero;

        var viewportPoint = _uiCamera.WorldToViewportPoint(ui_object.Transform.Position);
        var ray = _gameCamera.ViewportPointToRay(new Vector2(0.5f) + new Vector2(viewportPoint.X, viewportPoint.Y) * 0.5f);
        Engine.Current.Collisions.Raycast(ray, out var hit, layerMask: LayerType.GetLayerMask(LayerType.LAYER_BOUND));
        return hit.Point;
    }

    private UIFollowTargetInfo? BindObject(SceneObject? uiObject, SceneObject? worldObject, Vector3 offset, bool removeWhenOutOfView)
    {
        FindUICamera();
        if (uiObject == null || worldObject == null)
            return null;

        var info = GetOrAddBinding(uiObject);
        (info.bind_object, info.world_object, info.world_pos, info.out_remove_bind) = (true, worldObject, offset, removeWhenOutOfView);
        return info;
    }

    private UIFollowTargetInfo GetOrAddBinding(SceneObject uiObject)
    {
        if (!_bindings.TryGetValue(uiObject.InstanceId, out var info))
            _bindings.Add(uiObject.InstanceId, info = new UIFollowTargetInfo { ui_object = uiObject });
        return info;
    }

    private void FindUICamera()
    {
        if (_uiCamera == null)
            _uiCamera = UICamera.Find();
    }

    /// <summary>Moves an element to its target. Returns false if the binding has ended.</summary>
    private static bool Follow(UIFollowTargetInfo info, ref FollowTargetProjector projector)
    {
        if (info.ui_object == null || (info.bind_object && info.world_object == null))
            return false;
        if (!info.ui_object.ActiveInHierarchy)
            return true;

        var isInTexture = info.model_camera != null;
        if (!projector.TryGetViewportPoint(info, out var viewportPoint))
            return true;

        var element = info.ui_object.Transform;
        var isInView = viewportPoint.X is > -0.3f and < 1.3f && viewportPoint.Y is > -0.3f and < 1.3f
            && (!info.bind_object || info.world_object!.ActiveInHierarchy);
        if (!isInView)
        {
            FollowTargetProjector.MoveTo(element, s_offscreenPosition);
            return !info.out_remove_bind;
        }

        if (isInTexture)
            PlaceOverTexture(element, viewportPoint, info.model_tex_wh);
        else if (projector.TryGetLocalPosition(element, viewportPoint, out var position))
            FollowTargetProjector.MoveTo(element, position);
        return true;
    }

    /// <summary>Positions an element over a texture, rounded down to whole pixels. Ignores moves of up to one pixel.</summary>
    private static void PlaceOverTexture(Transform element, Vector3 viewportPoint, Vector2 textureSize)
    {
        var position = new Vector3(
            MathF.Floor((2 * viewportPoint.X - 1) * 0.5f * textureSize.X),
            MathF.Floor((2 * viewportPoint.Y - 1) * 0.5f * textureSize.Y), 0);
        if (Vector3.DistanceSquared(element.LocalPosition, position) > 1)
            element.LocalPosition = position;
    }
}
