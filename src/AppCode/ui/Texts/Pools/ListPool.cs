/// <summary>Pool of lists. Don't use a list after releasing it. Main thread only.</summary>
internal static class ListPool<T>
{
    private static readonly Stack<List<T>> s_idleLists = new();

    public static List<T> Get() => s_idleLists.TryPop(out var list) ? list : [];

    public static void Release(List<T>? list)
    {
        if (list == null)
            return;

        list.Clear();
        s_idleLists.Push(list);
    }

    public static void ClearPool() => s_idleLists.Clear();
}
