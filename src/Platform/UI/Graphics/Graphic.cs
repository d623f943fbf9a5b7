namespace Platform;

/// <summary>
/// Base of what fills a rectangle with triangles. They are built once before the next picture, however often the element
/// changes.
/// </summary>
public abstract class Graphic : CanvasItem, ICanvasElement
{
    private static readonly VertexHelper s_vertices = new();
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
            if (TrySet(ref field, value))
                MarkVerticesDirty();
        }
    }
        = Color.White;

    /// <summary>None draws texture times colour.</summary>
    [Saved]
    public virtual Material? Material
    {
        get;
        set
        {
            if (TrySet(ref field, value))
                MarkMaterialDirty();
        }
    }

    /// <summary>Whether the pointer hits the graphic.</summary>
    [Saved]
    public bool RaycastTarget { get; set; } = true;

    /// <summary>The texture that the triangles show; none is plain white.</summary>
    public virtual Texture? MainTexture => Material == null ? null : Material.MainTexture;

    /// <summary>Window pixels for one unit of the element's space.</summary>
    public float PixelsPerUnit => Canvas is Canvas canvas ? canvas.ScaleFactor : 1;

    public void MarkAllDirty()
    {
        MarkLayoutDirty();
        MarkVerticesDirty();
        MarkMaterialDirty();
    }

    /// <summary>Lets the layout ask for the element's size again.</summary>
    public virtual void MarkLayoutDirty()
    {
        if (IsRunning)
            Layout.MarkForRebuild(UIRect);
    }

    /// <summary>Lets the element build its triangles again.</summary>
    public virtual void MarkVerticesDirty()
    {
        _areVerticesDirty = true;
        if (IsRunning)
            Engine.Current.Ui.Rebuilds.AddGraphic(this);
    }

    /// <summary>Lets the element take over its material and texture again.</summary>
    public virtual void MarkMaterialDirty()
    {
        _isMaterialDirty = true;
        if (IsRunning)
            Engine.Current.Ui.Rebuilds.AddGraphic(this);
    }

    /// <summary>The rectangle that the triangles fill; left as it is, since rounded neighbours would part.</summary>
    public Rect GetPixelAdjustedRect() => UIRect.Rect;

    /// <summary>The nearest point that is whole pixels away from the pivot. The canvas puts the pivot of letters on a pixel.</summary>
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
        Engine.Current.Ui.Rebuilds.Remove(this);
        Layout.MarkForRebuild(UIRect);
        base.OnDisabled();
    }

    protected internal override void OnRectChanged() => MarkVerticesDirty();

    /// <summary>Called when the screen shows the same layout with more or fewer pixels.</summary>
    protected internal virtual void OnScaleChanged()
    {
    }

    /// <summary>Builds the element's triangles; by default its rectangle in its colour.</summary>
    protected virtual void FillMesh(VertexHelper vh)
    {
        var rect = GetPixelAdjustedRect();
        vh.AddRect(rect.Position, rect.Position + rect.Size, new Vector4(0, 0, 1, 1), Color);
    }

    /// <summary>Builds the triangles and lets the mesh effects change them. Override to skip it.</summary>
    protected virtual void UpdateGeometry()
    {
        s_vertices.Clear();
        var size = UIRect.Rect.Size;
        if (size.X >= 0 && size.Y >= 0)
            FillMesh(s_vertices);

        GetEffects();
        foreach (var effect in s_effects)
            effect.ModifyMesh(s_vertices);

        MarkShapeChanged();
        s_vertices.CopyTo(_shape);
    }

    protected virtual void UpdateMaterial()
    {
        _shape.Material = Material;
        _shape.Texture = MainTexture;
        MarkShapeChanged();
    }

    private void GetEffects()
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
