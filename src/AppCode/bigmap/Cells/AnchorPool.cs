namespace GameEngine.SceneNS;

/// <summary>
/// Pool of anchors: objects at the map's points, to which scripts add models and names. Idle anchors are parked off-screen but stay active
/// so that they can be reused at once.
/// </summary>
internal sealed class AnchorPool
{
    private static readonly Vector3 s_offscreenPosition = new(-10000);

    private readonly Queue<SceneObject> _freeAnchors = [];

    /// <summary>Parent of new objects.</summary>
    public Transform? Parent { get; set; }

    public SceneObject Take()
    {
        while (_freeAnchors.TryDequeue(out var free))
        {
            // A script may have destroyed the object.
            if (free != null)
                return free;
        }

        var anchor = new SceneObject("Node");
        anchor.Transform.SetParent(Parent);
        return anchor;
    }

    /// <summary>Returns an object to the pool. Children that scripts have added remain attached.</summary>
    public void Return(SceneObject anchor)
    {
        if (anchor == null)
            return;

        anchor.Transform.LocalPosition = s_offscreenPosition;
        _freeAnchors.Enqueue(anchor);
    }

    public void Clear()
    {
        while (_freeAnchors.TryDequeue(out var free))
            free.Destroy();
    }
}
