namespace Platform;

/// <summary>Draws a mesh whose corners follow bones.</summary>
public sealed class SkinnedRenderer : Renderer
{
    [Saved]
    public Mesh? Mesh { get; set; }

    /// <summary>In the order in which the mesh counts them.</summary>
    [Saved]
    public Transform[] Bones { get; set; } = [];

    public override Bounds WorldBounds => new(Transform.Position, Vector3.Zero);

    internal override void Collect(Camera camera, DrawQueue queue)
    {
    }
}
