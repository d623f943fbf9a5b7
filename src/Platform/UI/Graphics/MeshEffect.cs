namespace Platform;

/// <summary>Changes the triangles of the graphic on its object each time they are built. Several run in component order.</summary>
public abstract class MeshEffect : UIComponent
{
    /// <summary>The graphic on the same object, or none.</summary>
    public Graphic? Graphic => GetComponent<Graphic>();

    public abstract void ModifyMesh(VertexHelper vh);

    protected internal override void OnEnabled() => MarkVerticesDirty();

    protected internal override void OnDisabled() => MarkVerticesDirty();

    /// <summary>Lets the effect run again before the next picture.</summary>
    protected void MarkVerticesDirty()
    {
        var graphic = Graphic;
        if (graphic != null)
            graphic.MarkVerticesDirty();
    }
}
