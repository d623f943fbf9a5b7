using System.Runtime.CompilerServices;

namespace Platform;

/// <summary>
/// What one camera draws, in order: by sorting layer, order and queue, then solid things from front to back, so that hidden ones
/// cost little, and see-through ones from back to front, so that they mix rightly.
/// </summary>
internal sealed class DrawQueue(SceneLook look)
{
    private DrawItem[] _items = new DrawItem[256];
    private ulong[] _keys = new ulong[256];
    private int[] _order = new int[256];
    private readonly QuadMesh _quads = new();
    private Camera _camera = null!;
    private Vector3 _eye;
    private Vector3 _forward;
    private bool _isFlat;

    public int Count { get; private set; }

    public bool HasSheets { get; private set; }

    /// <summary>The items as they are to be drawn, once <see cref="Finish"/> has run.</summary>
    public ref readonly DrawItem this[int place] => ref _items[_order[place]];

    public void Begin(Camera camera)
    {
        Array.Clear(_items, 0, Count);
        Count = 0;
        HasSheets = false;
        _camera = camera;
        _eye = camera.Transform.Position;
        _forward = camera.Transform.Forward;
        _isFlat = camera.IsOrthographic;
    }

    public ref DrawItem Add(Renderer renderer, Mesh mesh, int firstIndex, int indexCount, Material? material, in Matrix4x4 world)
    {
        ref var item = ref Add(mesh, firstIndex, indexCount, material, OrderOf(renderer.SortingLayer, renderer.SortingOrder), renderer.WorldBounds.Center);
        item.Block = renderer.PropertyBlock;
        item.World = world;
        item.Lightmap = look.GetLightmap(renderer.LightmapIndex);
        item.LightmapPlace = renderer.LightmapPlace;
        return ref item;
    }

    /// <summary>Adds a renderer that writes its triangles once the order is known.</summary>
    public void Add(QuadRenderer renderer, Material? material) =>
        Add(renderer, _quads.Mesh, 0, 0, material, Matrix4x4.Identity).Quads = renderer;

    /// <summary>Adds something flat among the see-through things of its layer.</summary>
    public void Add(ISheet sheet, string sortingLayer, int sortingOrder, float distance)
    {
        HasSheets = true;
        Add(_quads.Mesh, 0, 0, Material.Missing, RenderQueues.Transparent, OrderOf(sortingLayer, sortingOrder), _eye + _forward * distance).Sheet = sheet;
    }

    /// <summary>Adds what no renderer stands for, in the usual order.</summary>
    public ref DrawItem Add(Mesh mesh, int firstIndex, int indexCount, Material? material, Vector3 center) =>
        ref Add(mesh, firstIndex, indexCount, material, OrderOf(SortingLayers.Default, 0), center);

    /// <summary>Puts the items into their order, once all are there.</summary>
    public void Finish()
    {
        Sort();
        WriteQuads();
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private void Sort()
    {
        Array.Sort(_keys, _order, 0, Count);

        // Equal ones must not change places from frame to frame.
        var end = 0;
        for (var first = 0; first < Count; first = end)
        {
            while (end < Count && _keys[end] == _keys[first])
                end++;
            Array.Sort(_order, first, end - first);
        }
    }

    /// <summary>Lets quads be written in the order in which they are drawn; neighbours of one look become one draw.</summary>
    private void WriteQuads()
    {
        _quads.Clear();
        ref var last = ref Unsafe.NullRef<DrawItem>();
        for (var i = 0; i < Count; i++)
        {
            ref var item = ref _items[_order[i]];
            if (item.Quads == null)
            {
                last = ref Unsafe.NullRef<DrawItem>();
                continue;
            }

            item.FirstIndex = _quads.IndexCount;
            Write(item.Quads);
            item.IndexCount = _quads.IndexCount - item.FirstIndex;
            if (!Unsafe.IsNullRef(ref last) && IsOneLook(last, item))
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
            _quads.Finish();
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
            _quads.CutTo(before);
            GameConsole.Exception(exception);
        }
    }

    private static bool IsOneLook(in DrawItem a, in DrawItem b) =>
        ReferenceEquals(a.Material, b.Material) && a.Block == null && b.Block == null && a.Lightmap == null && b.Lightmap == null;

    private ref DrawItem Add(Mesh mesh, int firstIndex, int indexCount, Material? material, uint order, Vector3 center)
    {
        var drawn = material == null ? Material.Missing : material;
        return ref Add(mesh, firstIndex, indexCount, drawn, drawn.DrawnQueue, order, center);
    }

    private ref DrawItem Add(Mesh mesh, int firstIndex, int indexCount, Material material, int queue, uint order, Vector3 center)
    {
        if (Count == _items.Length)
            Grow();

        _keys[Count] = Key(order, queue, center);
        _order[Count] = Count;
        ref var item = ref _items[Count++];
        item = new DrawItem { Mesh = mesh, FirstIndex = firstIndex, IndexCount = indexCount, Material = material, World = Matrix4x4.Identity };
        return ref item;
    }

    /// <summary>The place of a sorting layer and an order in it among all others, in 22 bits.</summary>
    private static uint OrderOf(string sortingLayer, int sortingOrder) =>
        (uint)Math.Min(SortingLayers.IndexOf(sortingLayer), 63) << 16
        | (uint)(Math.Clamp(sortingOrder, short.MinValue, short.MaxValue) - short.MinValue);

    /// <summary>From the highest bit: order (22), queue (13), distance (29).</summary>
    private ulong Key(uint order, int queue, Vector3 center)
    {
        var offset = center - _eye;
        var distance = _isFlat ? Math.Max(Vector3.Dot(offset, _forward), 0) : offset.Length();

        // The bits of positive numbers sort like the numbers.
        var nearness = BitConverter.SingleToUInt32Bits(distance);
        if (queue > RenderQueues.LastOpaque)
            nearness = ~nearness;
        return (ulong)order << 42 | (ulong)Math.Clamp(queue, 0, 8191) << 29 | nearness >> 3;
    }

    private void Grow()
    {
        Array.Resize(ref _items, _items.Length * 2);
        Array.Resize(ref _keys, _items.Length);
        Array.Resize(ref _order, _items.Length);
    }
}
