namespace Platform;

/// <summary>Base class of renderers that rebuild their triangles in each frame: lines, text, particles and trails.</summary>
public abstract class QuadRenderer : Renderer
{
    private protected virtual Material? QuadMaterial => SharedMaterial;

    /// <summary>Adds the quads that the camera sees, in world space.</summary>
    internal abstract void Write(QuadMesh quads, Camera camera);

    internal sealed override void CollectDraws(Camera camera, DrawQueue queue) => queue.Add(this, QuadMaterial);
}
