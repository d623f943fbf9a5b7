namespace Platform;

/// <summary>The UI elements to rebuild before the next frame is drawn.</summary>
public sealed class RebuildQueue
{
    private List<ICanvasElement> _layoutElements = [];
    private List<ICanvasElement> _graphicElements = [];
    private List<ICanvasElement> _running = [];
    private readonly HashSet<ICanvasElement> _queuedForLayout = [];
    private readonly HashSet<ICanvasElement> _queuedForGraphics = [];
    private readonly LayoutQueue _layoutRoots = new();

    public bool IsRebuildingLayout { get; internal set; }

    public bool IsRebuildingGraphics { get; private set; }

    internal bool HasLayout => _layoutElements.Count > 0 || _layoutRoots.Count > 0;

    internal bool HasGraphics => _graphicElements.Count > 0;

    /// <summary>Queues an element for the layout stages. During these stages, queues it for the next pass.</summary>
    public void AddLayout(ICanvasElement element)
    {
        if (_queuedForLayout.Add(element))
            _layoutElements.Add(element);
    }

    /// <summary>Queues an element to rebuild its triangles after the layout.</summary>
    public void AddGraphic(ICanvasElement element)
    {
        if (_queuedForGraphics.Add(element))
            _graphicElements.Add(element);
    }

    public void Remove(ICanvasElement element)
    {
        if (_queuedForLayout.Remove(element))
            _layoutElements.Remove(element);
        if (_queuedForGraphics.Remove(element))
            _graphicElements.Remove(element);
    }

    internal void AddLayout(UIRect root) => _layoutRoots.Add(root);

    internal void RunLayout()
    {
        (_layoutElements, _running) = (_running, _layoutElements);
        _queuedForLayout.Clear();

        Run(_running, RebuildStage.PreLayout);
        _layoutRoots.Run();
        Run(_running, RebuildStage.Layout);
        Run(_running, RebuildStage.PostLayout);
        foreach (var element in _running)
            InvokeSafely(element, static (element, _) => element.LayoutComplete(), default);

        _running.Clear();
    }

    internal void RunGraphics()
    {
        IsRebuildingGraphics = true;
        (_graphicElements, _running) = (_running, _graphicElements);
        _queuedForGraphics.Clear();

        Run(_running, RebuildStage.PreRender);
        foreach (var element in _running)
            InvokeSafely(element, static (element, _) => element.GraphicUpdateComplete(), default);

        _running.Clear();
        IsRebuildingGraphics = false;
    }

    private static void Run(List<ICanvasElement> elements, RebuildStage stage)
    {
        foreach (var element in elements)
            InvokeSafely(element, static (element, stage) => element.Rebuild(stage), stage);
    }

    private static void InvokeSafely(ICanvasElement element, Action<ICanvasElement, RebuildStage> call, RebuildStage stage)
    {
        if (element is EngineObject { IsDestroyed: true })
            return;

        try
        {
            call(element, stage);
        }
        catch (Exception exception)
        {
            GameConsole.Exception(exception);
        }
    }
}
