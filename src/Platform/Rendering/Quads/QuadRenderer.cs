namespace Platform;

/// <summary>A renderer that makes its triangles anew for each picture: lines, texts, particles, trails.</summary>
public abstract class QuadRenderer : Renderer
{
    /// <summary>What the quads are drawn with.</summary>
    private protected virtual Material? QuadMaterial => SharedMaterial;

    /// <summary>Adds what the camera sees, in the world's space.</summary>
    internal abstract void Write(QuadMesh quads, Camera camera);

    internal sealed override void Collect(Camera camera, DrawQueue queue) => queue.Add(this, QuadMaterial);
}
