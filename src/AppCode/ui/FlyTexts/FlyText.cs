/// <summary>One text that floats over the screen, with a picture or an effect. Without a free object it does nothing.</summary>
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

    /// <param name="pri">1 for important texts.</param>
    /// <param name="use_by_rt">Whether the parent shows a camera's texture and the text stands over a thing in it.</param>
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

    /// <summary>The thing's place in the world.</summary>
    public void SetWorldPos(Vector3 world_pos) => _worldPos = world_pos;

    /// <summary>The way from there on the screen.</summary>
    public void SetUIPos(Vector3 pos) => _uiOffset = pos;

    public Vector3 GetUIPos() => _uiOffset;

    /// <summary>Stands over its place in the world again; for every frame in which the camera or the text moves.</summary>
    public void UpdatePos()
    {
        if (_root == null)
            return;

        var place = FlyTextMgr.Instance.WorldPosToUI(_worldPos, _isOverTexture);
        _root.Transform.LocalPosition = new Vector3(place.X + _uiOffset.X, place.Y + _uiOffset.Y, 0);
    }

    public void SetScale(int x, int y)
    {
        if (_root != null)
            _root.Transform.LocalScale = new Vector3(x, y, 1);
    }

    public FlyTweenPosition[]? GetFlyTweenPositionScript() =>
        _root == null ? null : [.. _root.Components.OfType<FlyTweenPosition>()];

    /// <summary>Starts the track's motions.</summary>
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

    /// <summary>Gives everything back for other texts.</summary>
    public void Dispose()
    {
        // What they move is soon part of other texts.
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
        var place = go.Transform;
        place.SetParent(parent, keepWorldPlace: false);
        (place.LocalPosition, place.LocalScale, place.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
    }
}
