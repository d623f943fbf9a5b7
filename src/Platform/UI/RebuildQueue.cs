namespace Platform;

/// <summary>The UI elements to rebuild before the next frame is drawn.</summary>
public sealed class RebuildQueue
{
    private List<ICanvasElement> _layout = [];
    private List<ICanvasElement> _graphics = [];
    private List<ICanvasElement> _running = [];
    private readonly HashSet<ICanvasElement> _inLayout = [];
    private readonly HashSet<ICanvasElement> _inGraphics = [];
    private readonly LayoutQueue _rects = new();

    public bool IsRebuildingLayout { get; internal set; }

    public bool IsRebuildingGraphics { get; private set; }

    internal bool HasLayout => _layout.Count > 0 || _rects.Count > 0;

    internal bool HasGraphics => _graphics.Count > 0;

    /// <summary>Queues an element for the layout stages. During these stages, queues it for the next pass.</summary>
    public void AddLayout(ICanvasElement element)
    {
        if (_inLayout.Add(element))
            _layout.Add(element);
    }

    /// <summary>Queues an element to rebuild its triangles after the layout.</summary>
    public void AddGraphic(ICanvasElement element)
    {
        if (_inGraphics.Add(element))
            _graphics.Add(element);
    }

    public void Remove(ICanvasElement element)
    {
        if (_inLayout.Remove(element))
            _layout.Remove(element);
        if (_inGraphics.Remove(element))
            _graphics.Remove(element);
    }

    internal void AddLayout(UIRect root) => _rects.Add(root);

    internal void RunLayout()
    {
        (_layout, _running) = (_running, _layout);
        _inLayout.Clear();

        Run(_running, RebuildStage.PreLayout);
        _rects.Run();
        Run(_running, RebuildStage.Layout);
        Run(_running, RebuildStage.PostLayout);
        foreach (var element in _running)
            InvokeSafely(element, static (element, _) => element.LayoutComplete(), default);

        _running.Clear();
    }

    internal void RunGraphics()
    {
        IsRebuildingGraphics = true;
        (_graphics, _running) = (_running, _graphics);
        _inGraphics.Clear();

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
