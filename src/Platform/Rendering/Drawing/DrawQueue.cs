using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// All draws of one camera, sorted by sorting layer, order and queue. Within a queue, opaque objects are drawn front to back so that
/// hidden pixels cost little, and transparent ones back to front so that they blend correctly.
/// </summary>
internal sealed class DrawQueue(SceneEnvironment environment)
{
    private DrawItem[] _items = new DrawItem[256];
    private ulong[] _sortKeys = new ulong[256];
    private int[] _sortedIndices = new int[256];
    private readonly QuadMesh _quads = new();
    private Camera _camera = null!;
    private Vector3 _eye;
    private Vector3 _forward;
    private bool _isOrthographic;

    public int Count { get; private set; }

    public bool HasCanvases { get; private set; }

    /// <summary>The items in drawing order, after <see cref="Finish"/>.</summary>
    public ref readonly DrawItem this[int index] => ref _items[_sortedIndices[index]];

    public void Begin(Camera camera)
    {
        Array.Clear(_items, 0, Count);
        Count = 0;
        HasCanvases = false;
        _camera = camera;
        _eye = camera.Transform.Position;
        _forward = camera.Transform.Forward;
        _isOrthographic = camera.IsOrthographic;
    }

    public ref DrawItem Add(Renderer renderer, Mesh mesh, int firstIndex, int indexCount, Material? material, in Matrix4x4 worldMatrix)
    {
        ref var item = ref Add(
            mesh, firstIndex, indexCount, material, PackOrder(renderer.SortingLayer, renderer.SortingOrder), renderer.WorldBounds.Center);
        item.PropertyOverrides = renderer.PropertyBlock;
        item.WorldMatrix = worldMatrix;
        item.Lightmap = environment.GetLightmap(renderer.LightmapIndex);
        item.LightmapScaleOffset = renderer.LightmapScaleOffset;
        return ref item;
    }

    /// <summary>Adds a renderer that writes its triangles after the queue is sorted.</summary>
    public void Add(QuadRenderer renderer, Material? material) =>
        Add(renderer, _quads.Mesh, 0, 0, material, Matrix4x4.Identity).QuadWriter = renderer;

    /// <summary>Adds a canvas among the transparent objects of its sorting layer.</summary>
    public void Add(ICameraCanvas canvas, string sortingLayer, int sortingOrder, float distance)
    {
        HasCanvases = true;
        var order = PackOrder(sortingLayer, sortingOrder);
        Add(_quads.Mesh, 0, 0, Material.Default, RenderQueues.Transparent, order, _eye + _forward * distance).Canvas = canvas;
    }

    /// <summary>Adds a mesh that has no renderer, in the default sorting layer.</summary>
    public ref DrawItem Add(Mesh mesh, int firstIndex, int indexCount, Material? material, Vector3 center) =>
        ref Add(mesh, firstIndex, indexCount, material, PackOrder(SortingLayers.Default, 0), center);

    /// <summary>Sorts the items and writes the quads. Call this after adding all items.</summary>
    public void Finish()
    {
        Sort();
        WriteQuads();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Sort()
    {
        Array.Sort(_sortKeys, _sortedIndices, 0, Count);

        // Array.Sort isn't stable, and items that change their order between frames would flicker.
        var end = 0;
        for (var first = 0; first < Count; first = end)
        {
            while (end < Count && _sortKeys[end] == _sortKeys[first])
                end++;
            Array.Sort(_sortedIndices, first, end - first);
        }
    }

    /// <summary>Writes all quads in drawing order. Neighbors with the same material become one draw.</summary>
    private void WriteQuads()
    {
        _quads.Clear();
        ref var last = ref Unsafe.NullRef<DrawItem>();
        for (var i = 0; i < Count; i++)
        {
            ref var item = ref _items[_sortedIndices[i]];
            if (item.QuadWriter == null)
            {
                last = ref Unsafe.NullRef<DrawItem>();
                continue;
            }

            item.FirstIndex = _quads.IndexCount;
            Write(item.QuadWriter);
            item.IndexCount = _quads.IndexCount - item.FirstIndex;
            if (!Unsafe.IsNullRef(ref last) && CanBatch(last, item))
            {
                last.IndexCount += item.IndexCount;
                item.IndexCount = 0;
            }
            else
            {
                last = ref item;
            }
        }

        if (_quads.IndexCount > 0)
            _quads.UpdateMesh();
    }

    private void Write(QuadRenderer renderer)
    {
        var before = _quads.IndexCount;
        try
        {
            renderer.Write(_quads, _camera);
        }
        catch (Exception exception)
        {
            _quads.Truncate(before);
            GameConsole.LogException(exception);
        }
    }

    private static bool CanBatch(in DrawItem first, in DrawItem second) =>
        ReferenceEquals(first.Material, second.Material)
        && first.PropertyOverrides == null && second.PropertyOverrides == null && first.Lightmap == null && second.Lightmap == null;

    private ref DrawItem Add(Mesh mesh, int firstIndex, int indexCount, Material? material, uint order, Vector3 center)
    {
        var drawnMaterial = material == null ? Material.Default : material;
        return ref Add(mesh, firstIndex, indexCount, drawnMaterial, drawnMaterial.EffectiveQueue, order, center);
    }

    private ref DrawItem Add(Mesh mesh, int firstIndex, int indexCount, Material material, int queue, uint order, Vector3 center)
    {
        if (Count == _items.Length)
            Grow();

        _sortKeys[Count] = CreateSortKey(order, queue, center);
        _sortedIndices[Count] = Count;
        ref var item = ref _items[Count++];
        item = new DrawItem
        {
            Mesh = mesh, FirstIndex = firstIndex, IndexCount = indexCount, Material = material, WorldMatrix = Matrix4x4.Identity,
        };
        return ref item;
    }

    /// <summary>Combines a sorting layer and the order within it into 22 bits.</summary>
    private static uint PackOrder(string sortingLayer, int sortingOrder) =>
        (uint)Math.Min(SortingLayers.IndexOf(sortingLayer), 63) << 16
        | (uint)(Math.Clamp(sortingOrder, short.MinValue, short.MaxValue) - short.MinValue);

    /// <summary>Returns the sort key. From the highest bit: order (22), queue (13), distance (29).</summary>
    private ulong CreateSortKey(uint order, int queue, Vector3 center)
    {
        var offset = center - _eye;
        var distance = _isOrthographic ? Math.Max(Vector3.Dot(offset, _forward), 0) : offset.Length();

        // The bits of positive floats sort like their values.
        var distanceBits = BitConverter.SingleToUInt32Bits(distance);
        if (queue > RenderQueues.LastOpaque)
            distanceBits = ~distanceBits;
        return (ulong)order << 42 | (ulong)Math.Clamp(queue, 0, 8191) << 29 | distanceBits >> 3;
    }

    private void Grow()
    {
        Array.Resize(ref _items, _items.Length * 2);
        Array.Resize(ref _sortKeys, _items.Length);
        Array.Resize(ref _sortedIndices, _items.Length);
    }
}
