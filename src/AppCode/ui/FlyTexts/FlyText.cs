/// <summary>One text that floats over the screen, with a picture or an effect. Without a free object it does nothing.</summary>
[LuaVisible]
public sealed partial class FlyText
{
    private readonly string _trackType;
    private readonly bool _use_by_rt;
    private readonly List<FlyTrackTween> flyTrackTween = [];

    private SceneObject? _root;
    private SceneObject? _imgObj;
    private SceneObject? _textObj;
    private SceneObject? _prefixObj;
    private SceneObject? _effectNode;
    private Vector3 worldPos;
    private Vector3 uiPos;

    /// <param name="pri">1 for important texts.</param>
    /// <param name="use_by_rt">Whether the parent shows a camera's texture and the text stands over a thing in it.</param>
    public FlyText(Transform? parent, string track_type, int pri, bool use_by_rt)
    {
        (_trackType, _use_by_rt) = (track_type, use_by_rt);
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
    public void SetWorldPos(Vector3 world_pos) => worldPos = world_pos;

    /// <summary>The way from there on the screen.</summary>
    public void SetUIPos(Vector3 pos) => uiPos = pos;

    public Vector3 GetUIPos() => uiPos;

    /// <summary>Stands over its place in the world again; for every frame in which the camera or the text moves.</summary>
    public void UpdatePos()
    {
        if (_root == null)
            return;

        var place = FlyTextMgr.Instance.WorldPosToUI(worldPos, _use_by_rt);
        _root.Transform.LocalPosition = new Vector3(place.X + uiPos.X, place.Y + uiPos.Y, 0);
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

        flyTrackTween.Clear();
        _root.GetAllInChildren(flyTrackTween);
        foreach (var tween in flyTrackTween)
            tween.Play();
    }

    public bool IsPlayEnd()
    {
        foreach (var tween in flyTrackTween)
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
        foreach (var tween in flyTrackTween)
        {
            if (tween != null)
                tween.Stop();
        }

        var pool = FlyTextMgr.Instance;
        pool.RecycleImage(_imgObj);
        pool.RecycleText(_textObj);
        pool.RecycleText(_prefixObj);
        pool.RecycleEffectNode(_effectNode);
        pool.RecycleFlyTextObj(_root, _trackType);
        (_imgObj, _textObj, _prefixObj, _effectNode, _root) = (null, null, null, null, null);
        flyTrackTween.Clear();
    }

    private static void Place(SceneObject go, Transform? parent)
    {
        var place = go.Transform;
        place.SetParent(parent, keepWorldPlace: false);
        (place.LocalPosition, place.LocalScale, place.LocalRotation) = (Vector3.Zero, Vector3.One, Quaternion.Identity);
    }
}
