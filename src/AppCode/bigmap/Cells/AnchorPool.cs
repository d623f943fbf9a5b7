namespace GameEngine.SceneNS;

/// <summary>Free objects for points. They wait far away instead of being switched off, so that one is ready at once.</summary>
internal sealed class AnchorPool
{
    private static readonly Vector3 s_unseen = new(-10000);

    private readonly Queue<SceneObject> _free = [];

    /// <summary>New objects hang below it.</summary>
    public Transform? Parent { get; set; }

    public SceneObject Take()
    {
        while (_free.TryDequeue(out var free))
        {
            // A script may have destroyed it.
            if (free != null)
                return free;
        }

        var anchor = new SceneObject("Node");
        anchor.Transform.SetParent(Parent);
        return anchor;
    }

    /// <summary>What scripts have hung below it moves with it.</summary>
    public void GiveBack(SceneObject anchor)
    {
        if (anchor == null)
            return;

        anchor.Transform.LocalPosition = s_unseen;
        _free.Enqueue(anchor);
    }

    public void Clear()
    {
        while (_free.TryDequeue(out var free))
            free.Destroy();
    }
}
