namespace Platform;

public sealed partial class RenderSystem
{
    /// <summary>Figures that one call may draw.</summary>
    public const int MostInstances = 1000;

    private readonly List<InstancedDraw> _instanced = [];
    private int _instancedCount;

    /// <summary>
    /// Draws a mesh once for each matrix, in this frame and for all cameras. The block may hold arrays with a value for
    /// each figure; it is read when the frame is drawn.
    /// </summary>
    public void DrawInstanced(Mesh mesh, Material? material, ReadOnlySpan<Matrix4x4> matrices, PropertyBlock? block = null, int layer = 0)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(matrices.Length, MostInstances, nameof(matrices));
        if (matrices.IsEmpty)
            return;

        if (_instancedCount == _instanced.Count)
            _instanced.Add(new InstancedDraw());
        _instanced[_instancedCount++].Set(mesh, material, matrices, block, layer);
    }

    private void CollectInstanced(Camera camera)
    {
        for (var i = 0; i < _instancedCount; i++)
        {
            var draw = _instanced[i];
            if (draw.Mesh == null || !camera.Draws(draw.Layer))
                continue;

            var (first, count) = draw.Mesh.GetPart(0);
            ref var item = ref _queue.Add(draw.Mesh, first, count, draw.Material, 0, draw.Matrices[0].Translation);
            item.Instances = draw;
            item.Block = draw.Block;
        }
    }

    private void ForgetInstanced()
    {
        for (var i = 0; i < _instancedCount; i++)
            _instanced[i].Clear();
        _instancedCount = 0;
    }
}
