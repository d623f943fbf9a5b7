namespace Platform;

/// <summary>All screens of the running game. Main thread only.</summary>
public sealed partial class UiSystem
{
    /// <summary>A layout that changes itself at every pass goes on in the next frame.</summary>
    private const int MostPasses = 8;

    private readonly List<Canvas> _canvases = [];
    private List<UIRect> _resized = [];
    private List<UIRect> _told = [];
    private bool _isRebuilding;
    private bool _isOrderStale;

    internal UiSystem(RenderSystem graphics) => _drawer = new CanvasDrawer(graphics);

    public EventSystem Events { get; } = new();

    public RebuildQueue Rebuilds { get; } = new();

    /// <summary>The running canvases in the order in which they are drawn.</summary>
    public IReadOnlyList<Canvas> Canvases => _canvases;

    /// <summary>Brings layout, triangles and draw order of all screens up to date at once.</summary>
    public void UpdateCanvases()
    {
        // A layout step may ask for this; what it waits for is on its way already.
        if (_isRebuilding)
            return;

        _isRebuilding = true;
        try
        {
            LayOut();

            // A glyph texture that fills up makes texts ask again.
            for (var pass = 0; pass < MostPasses && Rebuilds.HasGraphics; pass++)
                Rebuilds.RunGraphics();

            Paint();
        }
        finally
        {
            Rebuilds.IsRebuildingLayout = false;
            _isRebuilding = false;
        }
    }

    /// <summary>The nearest running canvas on an object or above it.</summary>
    public static Canvas? FindCanvas(Transform? place)
    {
        for (; place != null; place = place.Parent)
        {
            if (place is UIRect rect && rect.Canvas is Canvas canvas)
                return canvas;
        }

        return null;
    }

    internal void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        MarkOrderChanged();
    }

    internal void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        MarkOrderChanged();
    }

    /// <summary>Notes that canvases came, went or changed their order.</summary>
    internal void MarkOrderChanged() => _isOrderStale = true;

    /// <summary>Lets the components of a rectangle hear of its new size when the layout is done.</summary>
    internal void MarkResized(UIRect rect)
    {
        if (rect.IsResizeKnown)
            return;

        rect.IsResizeKnown = true;
        _resized.Add(rect);
    }

    /// <summary>Notes that an object came, went or changed its place among the children of another.</summary>
    internal static void MarkTreeChanged(Transform? place)
    {
        if (FindCanvas(place) is Canvas canvas)
            canvas.MarkTreeChanged();
    }

    private void LayOut()
    {
        FitCanvases();

        // One that hears of its new size may choose another scale for it.
        FitCanvases();

        Rebuilds.IsRebuildingLayout = true;
        for (var pass = 0; pass < MostPasses && Rebuilds.HasLayout; pass++)
        {
            Rebuilds.RunLayout();
            TellResized();
        }

        Rebuilds.IsRebuildingLayout = false;
    }

    private void FitCanvases()
    {
        foreach (var canvas in _canvases)
            canvas.Fit();

        TellResized();
    }

    private void TellResized()
    {
        (_resized, _told) = (_told, _resized);
        foreach (var rect in _told)
        {
            rect.IsResizeKnown = false;
            if (rect.IsDestroyed)
                continue;

            var components = rect.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is UIComponent { IsRunning: true } component)
                    component.Guard(static component => ((UIComponent)component).OnRectChanged());
            }
        }

        _told.Clear();
    }

    private void Paint()
    {
        if (_isOrderStale)
        {
            _isOrderStale = false;
            CanvasOrder.Sort(_canvases);
        }

        foreach (var canvas in _canvases)
            canvas.Paint();
    }
}
