namespace Platform;

/// <summary>
/// Base class of elements that fill their rectangle with triangles. After a change, these are rebuilt before the next frame.
/// </summary>
public abstract class Graphic : CanvasItem, ICanvasElement
{
    private static readonly UIMeshBuilder s_meshBuilder = new();
    private static readonly List<MeshEffect> s_effects = [];

    private readonly CanvasShape _shape = new();
    private bool _areVerticesDirty = true;
    private bool _isMaterialDirty = true;

    protected Graphic() => Shapes.Add(_shape);

    [Saved]
    public Color Color
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                MarkVerticesDirty();
        }
    }
        = Color.White;

    /// <summary>Null for the default material, which multiplies the texture by the vertex color.</summary>
    [Saved]
    public virtual Material? Material
    {
        get;
        set
        {
            if (TrySetField(ref field, value))
                MarkMaterialDirty();
        }
    }

    /// <summary>Whether the pointer can hit the graphic.</summary>
    [Saved]
    public bool RaycastTarget { get; set; } = true;

    /// <summary>Texture of the triangles, or null if they only have a color.</summary>
    public virtual Texture? MainTexture => Material == null ? null : Material.MainTexture;

    /// <summary>Window pixels per unit of the element's local space.</summary>
    public float PixelsPerUnit => Canvas is Canvas canvas ? canvas.ScaleFactor : 1;

    public void MarkAllDirty()
    {
        MarkLayoutDirty();
        MarkVerticesDirty();
        MarkMaterialDirty();
    }

    /// <summary>Requests a layout pass, in which the element's size is read again.</summary>
    public virtual void MarkLayoutDirty()
    {
        if (IsRunning)
            Layout.MarkForRebuild(UIRect);
    }

    /// <summary>Requests that the triangles are rebuilt before the next frame.</summary>
    public virtual void MarkVerticesDirty()
    {
        _areVerticesDirty = true;
        if (IsRunning)
            Engine.Current.UI.RebuildQueue.QueueGraphicUpdate(this);
    }

    /// <summary>Requests that the material and texture are updated before the next frame.</summary>
    public virtual void MarkMaterialDirty()
    {
        _isMaterialDirty = true;
        if (IsRunning)
            Engine.Current.UI.RebuildQueue.QueueGraphicUpdate(this);
    }

    /// <summary>Returns the element's rectangle. It isn't rounded to pixels, since that would leave gaps between neighbors.</summary>
    public Rect GetPixelAdjustedRect() => UIRect.Rect;

    /// <summary>
    /// Returns the nearest point that is whole pixels away from the pivot. The canvas aligns the pivots of text elements to whole pixels.
    /// </summary>
    public Vector2 SnapToPixel(Vector2 point)
    {
        var scale = PixelsPerUnit;
        return new Vector2(MathF.Floor(point.X * scale + 0.5f), MathF.Floor(point.Y * scale + 0.5f)) / scale;
    }

    public virtual void Rebuild(RebuildStage stage)
    {
        if (stage != RebuildStage.PreRender || !IsRunning)
            return;

        if (_areVerticesDirty)
        {
            _areVerticesDirty = false;
            UpdateGeometry();
        }

        if (_isMaterialDirty)
        {
            _isMaterialDirty = false;
            UpdateMaterial();
        }
    }

    public virtual void LayoutComplete()
    {
    }

    public virtual void GraphicUpdateComplete()
    {
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        MarkAllDirty();
    }

    protected internal override void OnDisabled()
    {
        Engine.Current.UI.RebuildQueue.Remove(this);
        Layout.MarkForRebuild(UIRect);
        base.OnDisabled();
    }

    protected internal override void OnRectChanged() => MarkVerticesDirty();

    /// <summary>Called when the canvas's scale factor has changed. Shadows depend on it, since their offsets are whole pixels.</summary>
    protected internal virtual void OnScaleFactorChanged() => MarkVerticesDirty();

    /// <summary>Builds the element's triangles. By default, they fill its rectangle with its color.</summary>
    protected virtual void FillMesh(UIMeshBuilder mesh)
    {
        var rect = GetPixelAdjustedRect();
        mesh.AddRect(rect.Position, rect.Position + rect.Size, new Vector4(0, 0, 1, 1), Color);
    }

    /// <summary>Rebuilds the triangles and applies the mesh effects.</summary>
    protected virtual void UpdateGeometry()
    {
        s_meshBuilder.Clear();
        var size = UIRect.Rect.Size;
        if (size.X >= 0 && size.Y >= 0)
            FillMesh(s_meshBuilder);

        CollectEffects();
        foreach (var effect in s_effects)
            effect.ModifyMesh(s_meshBuilder);

        MarkShapeChanged();
        s_meshBuilder.CopyTo(_shape);
    }

    protected virtual void UpdateMaterial()
    {
        _shape.Material = Material;
        _shape.Texture = MainTexture;
        MarkShapeChanged();
    }

    private void CollectEffects()
    {
        s_effects.Clear();
        var components = SceneObject.Components;
        for (var i = 0; i < components.Count; i++)
        {
            if (components[i] is MeshEffect effect && effect.IsActiveAndEnabled)
                s_effects.Add(effect);
        }
    }
}
