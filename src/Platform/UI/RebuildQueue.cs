/*
 * Collects elements that need a layout or new graphics and takes them through the rebuild stages,
 * in the order in which they were queued. The hash sets keep out duplicates. Each run first swaps
 * its list for an empty one and clears its set, so requests made by callbacks wait for the next
 * run and don't disturb the enumeration. Rectangles from Layout.MarkForRebuild go to a separate
 * LayoutQueue, which RunLayout processes between its stages.
 */
namespace Platform;

/// <summary>The UI elements to rebuild before the next frame is drawn.</summary>
public sealed class RebuildQueue
{
    private List<ICanvasElement> _layoutElements = [];
    private List<ICanvasElement> _graphicElements = [];
    /// <summary>
    /// Both runs borrow this list and leave it empty for the next swap, so one must finish before
    /// another starts.
    /// </summary>
    private List<ICanvasElement> _elementsBeingRebuilt = [];
    private readonly HashSet<ICanvasElement> _queuedForLayout = [];
    private readonly HashSet<ICanvasElement> _queuedForGraphics = [];
    private readonly LayoutQueue _layoutRoots = new();

    public bool IsRebuildingLayout { get; internal set; }

    internal bool HasQueuedLayout => _layoutElements.Count > 0 || _layoutRoots.Count > 0;

    internal bool HasQueuedGraphicUpdates => _graphicElements.Count > 0;

    /// <summary>Queues an element for the layout stages. If they are already running, the element is rebuilt in the next pass.</summary>
    public void QueueLayout(ICanvasElement element)
    {
        if (_queuedForLayout.Add(element))
            _layoutElements.Add(element);
    }

    /// <summary>Queues an element to rebuild its triangles after the layout.</summary>
    public void QueueGraphicUpdate(ICanvasElement element)
    {
        if (_queuedForGraphics.Add(element))
            _graphicElements.Add(element);
    }

    /// <summary>
    /// Affects only what waits for a later run. Elements in the current run stay in its list, where
    /// InvokeSafely skips destroyed ones.
    /// </summary>
    public void Remove(ICanvasElement element)
    {
        if (_queuedForLayout.Remove(element))
            _layoutElements.Remove(element);
        if (_queuedForGraphics.Remove(element))
            _graphicElements.Remove(element);
    }

    internal void QueueLayout(UIRect root) => _layoutRoots.Add(root);

    internal void RunLayout()
    {
        (_layoutElements, _elementsBeingRebuilt) = (_elementsBeingRebuilt, _layoutElements);
        _queuedForLayout.Clear();

        // Each stage finishes for all elements before the next begins. PreLayout still sees the
        // old sizes and can affect the passes, while Layout and PostLayout come after the passes
        // have set the new ones.
        RunStage(_elementsBeingRebuilt, RebuildStage.PreLayout);
        _layoutRoots.RunPasses();
        RunStage(_elementsBeingRebuilt, RebuildStage.Layout);
        RunStage(_elementsBeingRebuilt, RebuildStage.PostLayout);
        foreach (var element in _elementsBeingRebuilt)
            InvokeSafely(element, static (element, _) => element.LayoutComplete(), default);

        _elementsBeingRebuilt.Clear();
    }

    internal void RunGraphicUpdates()
    {
        (_graphicElements, _elementsBeingRebuilt) = (_elementsBeingRebuilt, _graphicElements);
        _queuedForGraphics.Clear();

        RunStage(_elementsBeingRebuilt, RebuildStage.PreRender);
        foreach (var element in _elementsBeingRebuilt)
            InvokeSafely(element, static (element, _) => element.GraphicUpdateComplete(), default);

        _elementsBeingRebuilt.Clear();
    }

    private static void RunStage(List<ICanvasElement> elements, RebuildStage stage)
    {
        foreach (var element in elements)
            InvokeSafely(element, static (element, stage) => element.Rebuild(stage), stage);
    }

    private static void InvokeSafely(ICanvasElement element, Action<ICanvasElement, RebuildStage> callback, RebuildStage stage)
    {
        // Checked before each callback, since an earlier one may have destroyed the element.
        if (element is EngineObject { IsDestroyed: true })
            return;

        try
        {
            callback(element, stage);
        }
        catch (Exception exception)
        {
            // Logging the exception here lets the remaining elements and stages go on.
            GameConsole.LogException(exception);
        }
    }
}
