/// <summary>An invisible graphic that receives pointer events.</summary>
public sealed class EmptyRaycast : Graphic
{
    protected override void FillMesh(UIMeshBuilder mesh) => mesh.Clear();
}
