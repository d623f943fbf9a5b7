namespace Platform;

/// <summary>The rectangles that are queued for a layout pass. Outer ones are laid out first.</summary>
internal sealed class LayoutQueue
{
    private List<UIRect> _waiting = [];
    private List<UIRect> _running = [];

    public int Count => _waiting.Count;

    public void Add(UIRect rect)
    {
        if (rect.IsLayoutQueued)
            return;

        rect.IsLayoutQueued = true;
        _waiting.Add(rect);
    }

    public void Run()
    {
        (_waiting, _running) = (_running, _waiting);
        if (_running.Count > 1)
            _running.Sort(static (a, b) => GetDepth(a).CompareTo(GetDepth(b)));

        foreach (var rect in _running)
        {
            rect.IsLayoutQueued = false;
            if (rect.IsDestroyed || !rect.SceneObject.ActiveInHierarchy)
                continue;

            try
            {
                LayoutPass.Run(rect);
            }
            catch (Exception exception)
            {
                GameConsole.Exception(exception);
            }
        }

        _running.Clear();
    }

    private static int GetDepth(Transform transform)
    {
        var depth = 0;
        for (var parent = transform.Parent; parent != null; parent = parent.Parent)
            depth++;
        return depth;
    }
}
