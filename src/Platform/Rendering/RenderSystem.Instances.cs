namespace Platform;

public sealed partial class RenderSystem
{
    /// <summary>Maximum number of instances per call.</summary>
    public const int MostInstances = 1000;

    /// <summary>The instanced draws of the current frame. Cameras that are rendered between frames use them, too.</summary>
    private InstancedList _instanced = new();
    private InstancedList _nextInstanced = new();

    /// <summary>
    /// Draws a mesh once per matrix, in the next frame and for all cameras. The block is read when the frame is drawn, and may contain
    /// arrays with one value per instance.
    /// </summary>
    public void DrawInstanced(Mesh mesh, Material? material, ReadOnlySpan<Matrix4x4> matrices, PropertyBlock? block = null, int layer = 0)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(matrices.Length, MostInstances, nameof(matrices));
        if (!matrices.IsEmpty)
            _nextInstanced.Add().Set(mesh, material, matrices, block, layer);
    }

    private void TakeInstanced()
    {
        (_instanced, _nextInstanced) = (_nextInstanced, _instanced);
        _nextInstanced.Clear();
    }

    private void CollectInstanced(Camera camera, in Frustum frustum, DrawQueue queue)
    {
        for (var i = 0; i < _instanced.Count; i++)
        {
            var draw = _instanced[i];
            if (draw.Mesh == null || !camera.Draws(draw.Layer) || !draw.IsSeen(frustum))
                continue;

            var (first, count) = draw.Mesh.GetPart(0);
            ref var item = ref queue.Add(draw.Mesh, first, count, draw.Material, draw.Matrices[0].Translation);
            item.Instances = draw;
            item.Block = draw.Block;
        }
    }
}
