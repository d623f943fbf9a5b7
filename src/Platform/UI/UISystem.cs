namespace Platform;

/// <summary>Updates and draws all canvases. Main thread only.</summary>
public sealed class UISystem : IUIRenderer
{
    /// <summary>Maximum passes per frame. A layout that keeps changing itself continues in the next frame.</summary>
    private const int MaxPasses = 8;

    private readonly CanvasDrawer _drawer;
    private readonly List<Canvas> _canvases = [];
    private List<UIRect> _resized = [];
    private List<UIRect> _notifying = [];
    private bool _isRebuilding;
    private bool _isOrderStale;

    internal UISystem(RenderSystem graphics) => _drawer = new CanvasDrawer(graphics);

    public EventSystem Events { get; } = new();

    public RebuildQueue Rebuilds { get; } = new();

    /// <summary>The running canvases in draw order.</summary>
    public IReadOnlyList<Canvas> Canvases => _canvases;

    /// <summary>Immediately updates the layout, triangles and draw order of all canvases.</summary>
    public void UpdateCanvases() => Update(isOnlyLayout: false);

    /// <summary>Returns the nearest running canvas on an object or above it, or null.</summary>
    public static Canvas? FindCanvas(Transform? transform)
    {
        for (; transform != null; transform = transform.Parent)
        {
            if (transform is UIRect rect && rect.Canvas is Canvas canvas)
                return canvas;
        }

        return null;
    }

    void IUIRenderer.Collect(Camera camera, DrawQueue queue)
    {
        foreach (var canvas in _canvases)
        {
            if (canvas.Batches.Count > 0 && canvas.Root.WorldCamera == camera)
                queue.Add(canvas, canvas.SortingLayer, canvas.SortingOrder, canvas.Root.PlaneDistance);
        }
    }

    void IUIRenderer.DrawOverlay(RenderTexture target)
    {
        foreach (var canvas in _canvases)
        {
            if (canvas.Root.WorldCamera == null)
                Draw(canvas, target, isMultisampled: false);
        }
    }

    /// <summary>Immediately updates the sizes and positions of all elements.</summary>
    internal void UpdateLayout() => Update(isOnlyLayout: true);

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

    /// <summary>Called when canvases were added, removed or reordered.</summary>
    internal void MarkOrderChanged() => _isOrderStale = true;

    /// <summary>Queues a rectangle so that its components are notified of the new size after the layout.</summary>
    internal void MarkResized(UIRect rect)
    {
        if (rect.IsResizeQueued)
            return;

        rect.IsResizeQueued = true;
        _resized.Add(rect);
    }

    /// <summary>Called when an object was added, removed or moved among its siblings.</summary>
    internal static void MarkTreeChanged(Transform? transform)
    {
        if (FindCanvas(transform) is Canvas canvas)
            canvas.MarkTreeChanged();
    }

    internal void Draw(Canvas canvas, RenderTexture target, bool isMultisampled) =>
        _drawer.Draw(canvas.Batches, canvas.PixelSize, target, isMultisampled);

    private void Update(bool isOnlyLayout)
    {
        // A layout step may request an update. The update that it needs is already running.
        if (_isRebuilding)
            return;

        _isRebuilding = true;
        try
        {
            LayOut();
            if (isOnlyLayout)
                return;

            // If the glyph texture is replaced, text elements must be rebuilt once more.
            for (var pass = 0; pass < MaxPasses && Rebuilds.HasGraphics; pass++)
                Rebuilds.RunGraphics();

            UpdateBatches();
        }
        finally
        {
            Rebuilds.IsRebuildingLayout = false;
            _isRebuilding = false;
        }
    }

    private void LayOut()
    {
        FitCanvases();

        // Components may have changed the scale factor when they were notified of the new size.
        FitCanvases();

        Rebuilds.IsRebuildingLayout = true;
        for (var pass = 0; pass < MaxPasses && (Rebuilds.HasLayout || _resized.Count > 0); pass++)
        {
            Rebuilds.RunLayout();
            NotifyResized();
        }

        Rebuilds.IsRebuildingLayout = false;
    }

    private void FitCanvases()
    {
        foreach (var canvas in _canvases)
            canvas.Fit();

        NotifyResized();
    }

    private void NotifyResized()
    {
        (_resized, _notifying) = (_notifying, _resized);
        foreach (var rect in _notifying)
        {
            rect.IsResizeQueued = false;
            if (rect.IsDestroyed)
                continue;

            var components = rect.SceneObject.Components;
            for (var i = 0; i < components.Count; i++)
            {
                if (components[i] is UIComponent { IsRunning: true } component)
                    component.InvokeSafely(static component => ((UIComponent)component).OnRectChanged());
            }

            if (rect.Parent is UIRect parent && parent.GetComponent<LineLayoutGroup>() is { IsRunning: true } group)
                group.OnChildResized(rect);
        }

        _notifying.Clear();
    }

    private void UpdateBatches()
    {
        if (_isOrderStale)
        {
            _isOrderStale = false;
            CanvasSorter.Sort(_canvases);
        }

        foreach (var canvas in _canvases)
            canvas.UpdateBatches();
    }
}
