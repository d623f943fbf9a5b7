namespace GameEngine.SceneNS;

// Who sees into the fog. While it is shown, the worker adopts what the main thread adds and removes; the two queues have a lock each.
public sealed partial class FOWManager
{
    /// <summary>Only touched under the pass's lock while the worker lives.</summary>
    private readonly List<Revealer> _revealers = [];
    private readonly List<Revealer> _added = [];
    private readonly List<Revealer> _removed = [];

    /// <summary>Makes one that sees nothing until its owner has set its place and reach and switched it on.</summary>
    public Revealer CreateRevealer()
    {
        var revealer = new Revealer { los = FOW_LOSChecks.EveryUpdate };
        Queue(_added, revealer);
        return revealer;
    }

    public void DeleteRevealer(Revealer revealer) => Queue(_removed, revealer);

    /// <summary>Lets an object see; its own component comes back if it has one.</summary>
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
            own.DestroyNow();       // Or it would be found, and bound again, until the frame ends.
    }

    /// <summary>Forgets the revealers that no pass has adopted or dropped yet.</summary>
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

        // No pass comes that would empty the queues.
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
