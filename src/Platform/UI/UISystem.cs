namespace Platform;

/// <summary>Updates and draws all canvases. Main thread only.</summary>
public sealed class UISystem : IUIRenderer
{
    /// <summary>Maximum passes per frame. A layout that keeps changing itself continues in the next frame.</summary>
    private const int MaxRebuildPasses = 8;

    private readonly CanvasDrawer _drawer;
    private readonly List<Canvas> _canvases = [];
    private List<UIRect> _resizedRects = [];
    private List<UIRect> _rectsToNotify = [];
    private bool _isRebuilding;
    private bool _isCanvasOrderStale;

    internal UISystem(RenderSystem graphics) => _drawer = new CanvasDrawer(graphics);

    public EventSystem Events { get; } = new();

    public RebuildQueue RebuildQueue { get; } = new();

    /// <summary>The running canvases in draw order.</summary>
    public IReadOnlyList<Canvas> Canvases => _canvases;

    /// <summary>Immediately updates the layout, triangles and draw order of all canvases.</summary>
    public void UpdateCanvases() => Update(layoutOnly: false);

    /// <summary>
    /// Immediately updates the sizes and positions of all elements, for example to measure items that were just added to a list. If an
    /// update is already running, only the given content is laid out.
    /// </summary>
    public void UpdateLayout(UIRect content)
    {
        Update(layoutOnly: true);
        if (RebuildQueue.HasQueuedLayout)
            Layout.RebuildNow(content);
    }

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

    void IUIRenderer.CollectCanvases(Camera camera, DrawQueue queue)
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
                Draw(canvas, target, useMultisampling: false);
        }
    }

    internal void Add(Canvas canvas)
    {
        _canvases.Add(canvas);
        MarkCanvasOrderChanged();
    }

    internal void Remove(Canvas canvas)
    {
        _canvases.Remove(canvas);
        MarkCanvasOrderChanged();
    }

    /// <summary>Called when canvases were added, removed or reordered.</summary>
    internal void MarkCanvasOrderChanged() => _isCanvasOrderStale = true;

    /// <summary>Queues a rectangle so that its components are notified of the new size after the layout.</summary>
    internal void MarkResized(UIRect rect)
    {
        if (rect.IsResizeQueued)
            return;

        rect.IsResizeQueued = true;
        _resizedRects.Add(rect);
    }

    /// <summary>Called when an object was added, removed or moved among its siblings.</summary>
    internal static void MarkTreeChanged(Transform? transform)
    {
        if (FindCanvas(transform) is Canvas canvas)
            canvas.MarkTreeChanged();
    }

    internal void Draw(Canvas canvas, RenderTexture target, bool useMultisampling) =>
        _drawer.Draw(canvas.Batches, canvas.SizeInPixels, target, useMultisampling);

    private void Update(bool layoutOnly)
    {
        // A layout step may request an update. The update that it needs is already running.
        if (_isRebuilding)
            return;

        _isRebuilding = true;
        try
        {
            LayOutCanvases();
            if (layoutOnly)
                return;

            // If the glyph texture is replaced, text elements must be rebuilt once more.
            for (var pass = 0; pass < MaxRebuildPasses && RebuildQueue.HasQueuedGraphicUpdates; pass++)
                RebuildQueue.RunGraphicUpdates();

            UpdateBatches();
        }
        finally
        {
            RebuildQueue.IsRebuildingLayout = false;
            _isRebuilding = false;
        }
    }

    private void LayOutCanvases()
    {
        UpdateCanvasRects();

        // Components may have changed the scale factor when they were notified of the new size.
        UpdateCanvasRects();

        RebuildQueue.IsRebuildingLayout = true;
        for (var pass = 0; pass < MaxRebuildPasses && (RebuildQueue.HasQueuedLayout || _resizedRects.Count > 0); pass++)
        {
            RebuildQueue.RunLayout();
            NotifyResizedRects();
        }

        RebuildQueue.IsRebuildingLayout = false;
    }

    private void UpdateCanvasRects()
    {
        foreach (var canvas in _canvases)
            canvas.UpdateRect();

        NotifyResizedRects();
    }

    private void NotifyResizedRects()
    {
        (_resizedRects, _rectsToNotify) = (_rectsToNotify, _resizedRects);
        foreach (var rect in _rectsToNotify)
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

        _rectsToNotify.Clear();
    }

    private void UpdateBatches()
    {
        if (_isCanvasOrderStale)
        {
            _isCanvasOrderStale = false;
            CanvasSorter.Sort(_canvases);
        }

        foreach (var canvas in _canvases)
            canvas.UpdateBatches();
    }
}
