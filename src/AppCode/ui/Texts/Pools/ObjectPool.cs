/// <summary>Object pool. Don't use an object after releasing it. Main thread only.</summary>
/// <param name="capacity">Maximum number of idle objects.</param>
internal sealed class ObjectPool<T>(int capacity) where T : class, IPoolable, new()
{
    private readonly Stack<T> _idleObjects = new();
    private readonly int _capacity = capacity;

    public T Get() => _idleObjects.TryPop(out var element) ? element : new T();

    public void Release(T? element)
    {
        if (element == null)
            return;

        element.Clean();
        if (_idleObjects.Count < _capacity)
            _idleObjects.Push(element);
    }

    /// <summary>Also clears the list.</summary>
    public void ReleaseAll(List<T> elements)
    {
        foreach (var element in elements)
            Release(element);
        elements.Clear();
    }

    public void ClearPool() => _idleObjects.Clear();
}
