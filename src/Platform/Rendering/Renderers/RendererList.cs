namespace Platform;

/// <summary>The enabled renderers, in no particular order.</summary>
internal sealed class RendererList
{
    private readonly List<Renderer> _items = [];

    public int Count => _items.Count;

    public Renderer this[int index] => _items[index];

    public void Add(Renderer renderer)
    {
        renderer.ListIndex = _items.Count;
        _items.Add(renderer);
    }

    public void Remove(Renderer renderer)
    {
        var index = renderer.ListIndex;
        if (index < 0)
            return;

        var last = _items[^1];
        _items[index] = last;
        last.ListIndex = index;
        _items.RemoveAt(_items.Count - 1);
        renderer.ListIndex = -1;
    }
}
