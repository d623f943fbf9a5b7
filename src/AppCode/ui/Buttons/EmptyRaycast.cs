/// <summary>An invisible area that the pointer hits.</summary>
public sealed class EmptyRaycast : Graphic
{
    protected override void FillMesh(VertexHelper vh) => vh.Clear();
}
