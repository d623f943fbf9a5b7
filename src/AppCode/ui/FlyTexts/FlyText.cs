/// <summary>A floating text with an optional image and effect. If the pool had no object left, all methods do nothing.</summary>
[LuaVisible]
public sealed partial class FlyText
{
    private readonly string _trackType;
    private readonly bool _isOverTexture;
    private readonly List<FlyTrackTween> _tweens = [];

    private SceneObject? _root;
    private SceneObject? _image;
    private SceneObject? _text;
    private SceneObject? _prefix;
    private SceneObject? _effectNode;
    private Vector3 _worldPos;
    private Vector3 _uiOffset;

    /// <param name="pri">1 for important texts, which are shown even when the pool is nearly exhausted.</param>
    /// <param name="use_by_rt">Whether the parent shows a render texture and the text floats over an object in it.</param>
    public FlyText(Transform? parent, string track_type, int pri, bool use_by_rt)
    {
        (_trackType, _isOverTexture) = (track_type, use_by_rt);
        _root = FlyTextMgr.Instance.GetFlyTextObj(track_type, pri);
        if (_root == null)
            return;

        _root.Name = "fly";
        Place(_root, parent);
        foreach (var component in _root.Components)
        {
            if (component is FlyTweenPosition tween)
                tween.flyText = this;
        }
    }

    /// <summary>Sets the position in the world over which the text floats.</summary>
    public void SetWorldPos(Vector3 world_pos) => _worldPos = world_pos;

    /// <summary>Sets the text's offset on the screen, relative to its world position.</summary>
    public void SetUIPos(Vector3 pos) => _uiOffset = pos;

    public Vector3 GetUIPos() => _uiOffset;

    /// <summary>
    /// Moves the text to where its world position currently appears on the screen. Call this whenever the camera or the text moves.
    /// </summary>
    public void UpdatePos()
    {
        if (_root == null)
            return;

        var point = FlyTextMgr.Instance.WorldPosToUI(_worldPos, _isOverTexture);
        _root.Transform.LocalPosition = new Vector3(point.X + _uiOffset.X, point.Y + _uiOffset.Y, 0);
    }

    public void SetScale(int x, int y)
    {
        if (_root != null)
            _root.Transform.LocalScale = new Vector3(x, y, 1);
    }

    public FlyTweenPosition[]? GetFlyTweenPositionScript() =>
        _root == null ? null : [.. _root.Components.OfType<FlyTweenPosition>()];

    /// <summary>Starts the text's animations.</summary>
    public void Play()
    {
        if (_root == null)
            return;

        _tweens.Clear();
        _root.GetAllInChildren(_tweens);
        foreach (var tween in _tweens)
            tween.Play();
    }

    public bool IsPlayEnd()
    {
        foreach (var tween in _tweens)
        {
            if (!tween.IsPlayEnd())
                return false;
        }

        return true;
    }

    /// <summary>Returns all objects to their pools.</summary>
    public void Dispose()
    {
        // The pools may soon reuse the animated objects for other texts, so stop their animations.
        foreach (var tween in _tweens)
        {
            if (tween != null)
                tween.Stop();
        }

        var pool = FlyTextMgr.Instance;
        pool.RecycleImage(_image);
        pool.RecycleText(_text);
        pool.RecycleText(_prefix);
        pool.RecycleEffectNode(_effectNode);
        pool.RecycleFlyTextObj(_root, _trackType);
        (_image, _text, _prefix, _effectNode, _root) = (null, null, null, null, null);
        _tweens.Clear();
    }

    private static void Place(SceneObject go, Transform? parent)
    {
        var transform = go.Transform;
        transform.SetParent(parent, keepWorldPlace: false);
        (transform.LocalPosition, transform.LocalScale, transform.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
    }
}
