namespace GameEngine.Utils;

/// <summary>A pool of lists. A list must not be used after it was returned. Main thread only.</summary>
public static class UIListPool<T>
{
    private static readonly Stack<List<T>> s_freeLists = new();

    public static List<T> Get() => s_freeLists.TryPop(out var list) ? list : [];

    public static void Add(List<T> list)
    {
        list.Clear();
        s_freeLists.Push(list);
    }
}
