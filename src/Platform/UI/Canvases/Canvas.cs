namespace Platform;

/// <summary>
/// A screen: draws the elements below it. The outermost canvas fills the window, or its camera's picture; one further in
/// draws by itself only when it has its own sorting.
/// </summary>
public sealed partial class Canvas : UIComponent, ISheet
{
    private readonly CanvasPainter _painter = new();
    private float _scaleFactor = 1;

    /// <summary>The camera that sees the screen; the canvas stands upright before it. None: one unit of the world is one pixel.</summary>
    [Saved]
    public Camera? WorldCamera { get; set; }

    /// <summary>How far before its camera the canvas stands.</summary>
    [Saved]
    public float PlaneDistance { get; set; } = 100;

    /// <summary>Whether an inner canvas is drawn by its own layer and order instead of its place in the tree.</summary>
    [Saved]
    public bool OverrideSorting
    {
        get;
        set => SetSorting(ref field, value);
    }

    /// <summary>Greater is drawn later, within the sorting layer.</summary>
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

    /// <summary>Window pixels for one unit of the screen's layout. A canvas scaler sets it each frame.</summary>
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

    /// <summary>The outermost canvas around this one.</summary>
    public Canvas Root => Outer is Canvas outer ? outer.Root : this;

    /// <summary>Whether the canvas draws its elements itself.</summary>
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
        // Pictures of masks would wait for nobody.
        _painter.Clear();
        UIRect.Canvas = null;
        Engine.Current.Ui.Remove(this);
        UiSystem.MarkTreeChanged(Transform.Parent);
    }

    protected internal override void OnDestroyed() => _painter.Dispose();

    /// <summary>Notes that elements came, went or changed their order.</summary>
    internal void MarkTreeChanged()
    {
        _painter.MarkTreeChanged();
        Engine.Current.Ui.MarkOrderChanged();
        if (!IsDrawnApart && Outer is Canvas outer)
            outer.MarkTreeChanged();
    }

    /// <summary>Notes that an element has other triangles or another look.</summary>
    internal void MarkChanged()
    {
        _painter.MarkChanged();
        if (!IsDrawnApart && Outer is Canvas outer)
            outer.MarkChanged();
    }

    /// <summary>Brings the triangles up to date.</summary>
    internal void Paint()
    {
        if (IsDrawnApart)
            _painter.Paint(this);
        else
            _painter.Clear();
    }

    void ISheet.Draw(RenderTexture target, bool smoothed) => Engine.Current.Ui.Draw(this, target, smoothed);

    /// <summary>Adds the graphics under a pointer, nearest first.</summary>
    internal void AddHits(Vector2 screenPoint, List<Hit> hits)
    {
        if (IsDrawnApart)
            _painter.AddHits(this, screenPoint, hits);
    }

    private void SetSorting<T>(ref T field, T value)
    {
        if (!TrySet(ref field, value) || !IsRunning)
            return;

        Engine.Current.Ui.MarkOrderChanged();
        UiSystem.MarkTreeChanged(Transform.Parent);
        MarkTreeChanged();
    }

    private static void MarkScaleChanged(UIRect rect)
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
}
