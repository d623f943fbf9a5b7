namespace Platform;

/// <summary>
/// Modifies the triangles of the graphic on its object whenever they are rebuilt. Several effects run in component order.
/// </summary>
public abstract class MeshEffect : UIComponent
{
    /// <summary>The graphic on the same object, or null.</summary>
    public Graphic? Graphic => GetComponent<Graphic>();

    public abstract void ModifyMesh(UIMeshBuilder mesh);

    protected internal override void OnEnabled() => MarkVerticesDirty();

    protected internal override void OnDisabled() => MarkVerticesDirty();

    /// <summary>Requests that the effect runs again before the next frame.</summary>
    protected void MarkVerticesDirty()
    {
        var graphic = Graphic;
        if (graphic != null)
            graphic.MarkVerticesDirty();
    }
}
