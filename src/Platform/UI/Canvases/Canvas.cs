namespace Platform;

/// <summary>
/// Draws the UI elements below it. A root canvas fills the window or its camera's view. An inner canvas draws its elements itself only
/// if it has its own sorting.
/// </summary>
public sealed partial class Canvas : UIComponent, ISheet
{
    private readonly CanvasPainter _painter = new();
    private float _scaleFactor = 1;

    /// <summary>The canvas faces this camera. If null, it is drawn over the window, with one world unit per pixel.</summary>
    [Saved]
    public Camera? WorldCamera { get; set; }

    /// <summary>Distance of the canvas from its camera.</summary>
    [Saved]
    public float PlaneDistance { get; set; } = 100;

    /// <summary>Whether an inner canvas is sorted by its own layer and order instead of its position in the tree.</summary>
    [Saved]
    public bool OverrideSorting
    {
        get;
        set => SetSorting(ref field, value);
    }

    /// <summary>Within the sorting layer, canvases with a higher value are drawn later.</summary>
    [Saved]
    public int SortingOrder
    {
        get;
        set => SetSorting(ref field, value);
    }

    [Saved]
    public string SortingLayer
    {
        get;
        set => SetSorting(ref field, value);
    }
        = SortingLayers.Default;

    /// <summary>Window pixels per layout unit. A <see cref="CanvasScaler"/> overwrites it every frame.</summary>
    [Saved]
    public float ScaleFactor
    {
        get => Outer is Canvas outer ? outer.ScaleFactor : _scaleFactor;
        set
        {
            if (_scaleFactor == value || value <= 0)
                return;

            _scaleFactor = value;
            if (IsRunning)
                MarkScaleChanged(UIRect);
        }
    }

    public bool IsRoot => Outer == null;

    /// <summary>The outermost canvas above this canvas, or this canvas itself.</summary>
    public Canvas Root => Outer is Canvas outer ? outer.Root : this;

    /// <summary>Whether the canvas draws its elements itself instead of leaving them to an outer canvas.</summary>
    internal bool IsDrawnApart => OverrideSorting || IsRoot;

    internal IReadOnlyList<CanvasBatch> Batches => _painter.Batches;

    private Canvas? Outer => UiSystem.FindCanvas(Transform.Parent);

    protected internal override void OnEnabled()
    {
        UIRect.Canvas = this;
        Engine.Current.Ui.Add(this);
        UiSystem.MarkTreeChanged(Transform.Parent);
        MarkTreeChanged();
        MarkScaleChanged(UIRect);
    }

    protected internal override void OnDisabled()
    {
        // Releases the textures of masks, which aren't needed while the canvas is disabled.
        _painter.Clear();
        UIRect.Canvas = null;
        Engine.Current.Ui.Remove(this);
        UiSystem.MarkTreeChanged(Transform.Parent);
    }

    protected internal override void OnDestroyed() => _painter.Dispose();

    /// <summary>Called when elements were added, removed or reordered.</summary>
    internal void MarkTreeChanged()
    {
        _painter.MarkTreeChanged();
        Engine.Current.Ui.MarkOrderChanged();
        if (!IsDrawnApart && Outer is Canvas outer)
            outer.MarkTreeChanged();
    }

    /// <summary>Called when the triangles or the material of an element have changed.</summary>
    internal void MarkChanged()
    {
        _painter.MarkChanged();
        if (!IsDrawnApart && Outer is Canvas outer)
            outer.MarkChanged();
    }

    /// <summary>Updates the mesh and its batches.</summary>
    internal void Paint()
    {
        if (IsDrawnApart)
            _painter.Paint(this);
        else
            _painter.Clear();
    }

    void ISheet.Draw(RenderTexture target, bool smoothed) => Engine.Current.Ui.Draw(this, target, smoothed);

    /// <summary>Adds the graphics at a screen position, front to back.</summary>
    internal void AddHits(Vector2 screenPoint, List<Hit> hits)
    {
        if (IsDrawnApart)
            _painter.AddHits(this, screenPoint, hits);
    }

    /// <summary>Notifies all graphics in an object and below it that the number of pixels per layout unit has changed.</summary>
    internal static void MarkScaleChanged(UIRect rect)
    {
        var components = rect.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic graphic && graphic.IsRunning)
                graphic.OnScaleChanged();
        }

        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is UIRect child)
                MarkScaleChanged(child);
        }
    }

    private void SetSorting<T>(ref T field, T value)
    {
        if (!TrySet(ref field, value) || !IsRunning)
            return;

        Engine.Current.Ui.MarkOrderChanged();
        UiSystem.MarkTreeChanged(Transform.Parent);
        MarkTreeChanged();
    }
}
