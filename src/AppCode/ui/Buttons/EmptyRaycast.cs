/// <summary>An invisible graphic that receives pointer events.</summary>
public sealed class EmptyRaycast : Graphic
{
    protected override void FillMesh(VertexHelper vh) => vh.Clear();
}
