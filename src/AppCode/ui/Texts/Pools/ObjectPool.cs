/// <summary>Objects to use again. Who gives one back must not use it any more. Main thread only.</summary>
/// <param name="capacity">What comes back beyond it is dropped.</param>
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

    /// <summary>Gives back all elements of a list and empties it.</summary>
    public void ReleaseAll(List<T> elements)
    {
        foreach (var element in elements)
            Release(element);
        elements.Clear();
    }

    public void ClearPool() => _idleObjects.Clear();
}
