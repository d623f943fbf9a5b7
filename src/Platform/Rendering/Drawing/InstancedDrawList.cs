namespace Platform;

/// <summary>The instanced draws of one frame. Their memory is reused.</summary>
internal sealed class InstancedDrawList
{
    private readonly List<InstancedDraw> _items = [];

    public int Count { get; private set; }

    public InstancedDraw this[int index] => _items[index];

    public InstancedDraw Add()
    {
        if (Count == _items.Count)
            _items.Add(new InstancedDraw());
        return _items[Count++];
    }

    public void Clear()
    {
        for (var i = 0; i < Count; i++)
            _items[i].Clear();
        Count = 0;
    }
}
