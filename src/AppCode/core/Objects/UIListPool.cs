namespace GameEngine.Utils;

/// <summary>Lists to use again. Who gives one back must not use it any more. Main thread only.</summary>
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
