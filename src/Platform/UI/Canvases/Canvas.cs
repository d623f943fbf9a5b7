namespace Platform;

/// <summary>
/// Draws the UI elements inside it. A root canvas fills the window or its camera's view. An inner canvas draws its elements itself
/// only if it has its own sorting.
/// </summary>
public sealed class Canvas : UIComponent, ICameraCanvas
{
    private readonly CanvasBatcher _batcher = new();
    private float _scaleFactor = 1;
    private Vector2 _sizeInPixels;
    private (Vector3 Position, Quaternion Rotation, float Scale, int MatrixVersion) _lastPlacement;

    /// <summary>The canvas's rectangle before and after it was fitted to the view; null for an inner canvas.</summary>
    private (RectState Original, RectState Fitted)? _fitStates;

    /// <summary>
    /// The camera that displays the canvas. If null, the canvas is drawn on top of the whole frame, with one world unit per pixel.
    /// </summary>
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
        get => OuterCanvas is Canvas outer ? outer.ScaleFactor : _scaleFactor;
        set
        {
            if (_scaleFactor == value || value <= 0)
                return;

            _scaleFactor = value;
            if (IsRunning)
                NotifyScaleFactorChanged(UIRect);
        }
    }

    public bool IsRoot => OuterCanvas == null;

    /// <summary>The outermost canvas that contains this one, or this canvas itself.</summary>
    public Canvas Root => OuterCanvas is Canvas outer ? outer.Root : this;

    /// <summary>Whether the canvas appears in the window: its camera, if any, is enabled and doesn't draw into a texture.</summary>
    public bool IsInWindow
    {
        get
        {
            var camera = Root.WorldCamera;
            return camera == null || (camera.TargetTexture == null && camera.IsActiveAndEnabled);
        }
    }

    /// <summary>Whether the canvas draws its elements itself instead of leaving them to an outer canvas.</summary>
    internal bool IsDrawnSeparately => OverrideSorting || IsRoot;

    internal IReadOnlyList<CanvasBatch> Batches => _batcher.Batches;

    /// <summary>Transforms world positions to window pixels from the lower left corner.</summary>
    internal Matrix4x4 WorldToPixels
    {
        get
        {
            if (OuterCanvas is Canvas outer)
                return outer.WorldToPixels;

            var rect = UIRect.Rect;
            return UIRect.WorldToLocal
                * Matrix4x4.CreateTranslation(-rect.x, -rect.y, 0)
                * Matrix4x4.CreateScale(_scaleFactor);
        }
    }

    /// <summary>Size in pixels for which the canvas was laid out.</summary>
    internal Vector2 SizeInPixels => Root._sizeInPixels;

    private Canvas? OuterCanvas => UISystem.FindCanvas(Transform.Parent);

    protected internal override void OnEnabled()
    {
        UIRect.Canvas = this;
        Engine.Current.UI.Add(this);
        UISystem.MarkTreeChanged(Transform.Parent);
        MarkTreeChanged();
        NotifyScaleFactorChanged(UIRect);
    }

    protected internal override void OnDisabled()
    {
        // Releases the textures of masks, which aren't needed while the canvas is disabled.
        _batcher.Clear();
        UIRect.Canvas = null;
        Engine.Current.UI.Remove(this);
        UISystem.MarkTreeChanged(Transform.Parent);
    }

    protected internal override void OnDestroyed() => _batcher.Dispose();

    /// <summary>Called when elements were added, removed or reordered.</summary>
    internal void MarkTreeChanged()
    {
        _batcher.MarkTreeChanged();
        Engine.Current.UI.MarkCanvasOrderChanged();
        if (!IsDrawnSeparately && OuterCanvas is Canvas outer)
            outer.MarkTreeChanged();
    }

    /// <summary>Called when the triangles or the material of an element have changed.</summary>
    internal void MarkMeshStale()
    {
        _batcher.MarkMeshStale();
        if (!IsDrawnSeparately && OuterCanvas is Canvas outer)
            outer.MarkMeshStale();
    }

    internal void UpdateBatches()
    {
        if (IsDrawnSeparately)
            _batcher.Update(this);
        else
            _batcher.Clear();
    }

    void ICameraCanvas.Draw(RenderTexture target, bool useMultisampling) => Engine.Current.UI.Draw(this, target, useMultisampling);

    /// <summary>Adds all graphics at a screen position to the hits, front to back.</summary>
    internal void AddHits(Vector2 screenPoint, List<GraphicHit> hits)
    {
        if (IsDrawnSeparately)
            _batcher.AddHits(this, screenPoint, hits);
    }

    /// <summary>Notifies the graphics on an object and its descendants.</summary>
    internal static void NotifyScaleFactorChanged(UIRect rect)
    {
        var components = rect.SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is Graphic graphic && graphic.IsRunning)
                graphic.OnScaleFactorChanged();
        }

        for (var i = 0; i < rect.ChildCount; i++)
        {
            if (rect.GetChild(i) is UIRect child)
                NotifyScaleFactorChanged(child);
        }
    }

    /// <summary>Fits the canvas to the window or to its camera's view. Called once per frame.</summary>
    internal void UpdateRect()
    {
        if (!IsRoot)
        {
            RestoreRect();
            return;
        }

        var window = Engine.Current.Window;
        var pixels = WorldCamera != null && WorldCamera.TargetTexture is RenderTexture target && target != null
            ? new Vector2(target.Width, target.Height)
            : new Vector2(window.Width, window.Height);
        if (pixels.X <= 0 || pixels.Y <= 0)
            return;

        _sizeInPixels = pixels;

        var scaler = GetComponent<CanvasScaler>();
        if (scaler != null && scaler.IsActive())
            ScaleFactor = scaler.GetScaleFactor(pixels);

        var original = _fitStates?.Original ?? RectState.Capture(UIRect);
        FitToView(UIRect, pixels);
        _fitStates = (original, RectState.Capture(UIRect));
    }

    private void SetSorting<T>(ref T field, T value)
    {
        if (!TrySetField(ref field, value) || !IsRunning)
            return;

        Engine.Current.UI.MarkCanvasOrderChanged();
        UISystem.MarkTreeChanged(Transform.Parent);
        MarkTreeChanged();
    }

    private void FitToView(UIRect rect, Vector2 sizeInPixels)
    {
        rect.SizeDelta = sizeInPixels / _scaleFactor;
        if (WorldCamera == null)
        {
            SetTransform(rect, new Vector3(rect.Pivot * sizeInPixels, 0), Quaternion.Identity, _scaleFactor);
            return;
        }

        var top = WorldCamera.ViewportToWorldPoint(new Vector3(0, 1, PlaneDistance));
        var height = Vector3.Distance(top, WorldCamera.ViewportToWorldPoint(new Vector3(0, 0, PlaneDistance)));
        SetTransform(rect, WorldCamera.ViewportToWorldPoint(new Vector3(rect.Pivot, PlaneDistance)),
            WorldCamera.Transform.Rotation, height / sizeInPixels.Y * _scaleFactor);
    }

    /// <summary>
    /// Restores the rectangle that a former root canvas had before it was fitted to the view. Keeps values that other code has changed in
    /// the meantime.
    /// </summary>
    private void RestoreRect()
    {
        if (_fitStates is not var (original, fitted))
            return;

        _fitStates = null;
        _lastPlacement = default;
        var rect = UIRect;
        if (rect.SizeDelta == fitted.Size)
            rect.SizeDelta = original.Size;
        if (rect.AnchoredPosition == fitted.Position)
            rect.AnchoredPosition = original.Position;
        if (rect.LocalRotation == fitted.Rotation)
            rect.LocalRotation = original.Rotation;
        if (rect.LocalScale == fitted.Scale)
            rect.LocalScale = original.Scale;
    }

    private void SetTransform(UIRect rect, Vector3 position, Quaternion rotation, float scale)
    {
        // Setting the transform marks all children as moved, so it is only done after a change. The last inputs are compared, since the
        // transform itself has rounding errors.
        var placement = (position, rotation, scale, rect.MatrixVersion);
        if (placement == _lastPlacement)
            return;

        rect.Position = position;
        rect.Rotation = rotation;
        rect.LocalScale = new Vector3(scale) / (rect.Parent == null ? Vector3.One : rect.Parent.WorldScale);
        _lastPlacement = placement with { MatrixVersion = rect.MatrixVersion };
    }

    private readonly record struct RectState(Vector2 Size, Vector2 Position, Quaternion Rotation, Vector3 Scale)
    {
        public static RectState Capture(UIRect rect) => new(rect.SizeDelta, rect.AnchoredPosition, rect.LocalRotation, rect.LocalScale);
    }
}
