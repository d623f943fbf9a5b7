/*
 * Collects the roots of pending layout passes, without duplicates thanks to the IsLayoutQueued
 * flag on each rectangle, and runs them in order of depth. RunPasses swaps the two lists first, so
 * that requests made during a pass don't change the list being enumerated.
 */
namespace Platform;

/// <summary>The rectangles that are queued for a layout pass. Outer ones are laid out first.</summary>
internal sealed class LayoutQueue
{
    private List<UIRect> _queuedRects = [];
    private List<UIRect> _rectsBeingLaidOut = [];

    public int Count => _queuedRects.Count;

    public void Add(UIRect rect)
    {
        if (rect.IsLayoutQueued)
            return;

        rect.IsLayoutQueued = true;
        _queuedRects.Add(rect);
    }

    public void RunPasses()
    {
        (_queuedRects, _rectsBeingLaidOut) = (_rectsBeingLaidOut, _queuedRects);
        if (_rectsBeingLaidOut.Count > 1)
            _rectsBeingLaidOut.Sort(static (a, b) => GetDepth(a).CompareTo(GetDepth(b)));

        foreach (var rect in _rectsBeingLaidOut)
        {
            // Cleared before the pass, so that a request made during it queues the rectangle again
            // for the next call. Rectangles still waiting in this run keep their flag and aren't
            // added twice.
            rect.IsLayoutQueued = false;
            if (rect.IsDestroyed || !rect.SceneObject.ActiveInHierarchy)
                continue;

            try
            {
                LayoutPass.Run(rect);
            }
            catch (Exception exception)
            {
                GameConsole.LogException(exception);
            }
        }

        _rectsBeingLaidOut.Clear();
    }

    private static int GetDepth(Transform transform)
    {
        var depth = 0;
        for (var parent = transform.Parent; parent != null; parent = parent.Parent)
            depth++;
        return depth;
    }
}
