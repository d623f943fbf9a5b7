namespace GameEngine.SceneNS;

// The objects that reveal the fog. The main thread queues additions and removals, and the worker applies them. Each queue has a lock.
public sealed partial class FOWManager
{
    /// <summary>Guarded by <see cref="_passLock"/> while the worker is running.</summary>
    private readonly List<Revealer> _revealers = [];
    private readonly List<Revealer> _added = [];
    private readonly List<Revealer> _removed = [];

    /// <summary>Creates a revealer. It has no effect until its owner sets its position and radius and activates it.</summary>
    public Revealer CreateRevealer()
    {
        var revealer = new Revealer { los = FOW_LOSChecks.EveryUpdate };
        Queue(_added, revealer);
        return revealer;
    }

    public void DeleteRevealer(Revealer revealer) => Queue(_removed, revealer);

    /// <summary>Makes an object reveal the fog. Returns the existing component if there is one.</summary>
    public FOWRevealer? BindRevealer(SceneObject? obj)
    {
        if (obj == null)
            return null;

        var own = obj.GetComponent<FOWRevealer>();
        return own != null ? own : obj.AddComponent<FOWRevealer>();
    }

    public void UnbindRevealer(SceneObject? obj)
    {
        if (obj != null && obj.GetComponent<FOWRevealer>() is FOWRevealer own)
            own.DestroyNow();       // A delayed Destroy would let BindRevealer return it again in the same frame.
    }

    /// <summary>Discards all additions and removals that weren't applied yet.</summary>
    public void Reset()
    {
        lock (_added)
            _added.Clear();
        lock (_removed)
            _removed.Clear();
    }

    private void Queue(List<Revealer> queue, Revealer revealer)
    {
        lock (queue)
            queue.Add(revealer);
        if (enable_fow)
            return;

        // No pass will run while the fog is disabled, so the queues are applied here.
        lock (_passLock)
            AdoptRevealers();
    }

    private void AdoptRevealers()
    {
        lock (_added)
        {
            for (var i = _added.Count - 1; i >= 0; i--)
                _revealers.Add(_added[i]);
            _added.Clear();
        }

        lock (_removed)
        {
            for (var i = _removed.Count - 1; i >= 0; i--)
                _revealers.Remove(_removed[i]);
            _removed.Clear();
        }
    }
}
