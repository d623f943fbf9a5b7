namespace Platform;

internal static class ListExtensions
{
    /// <summary>
    /// Removes an item, compared by reference. Items are mostly removed in the order
    /// in which they were added or in reverse, so the search runs from both ends.
    /// </summary>
    public static void RemoveByReference<T>(this List<T> list, T item) where T : class
    {
        for (int low = 0, high = list.Count - 1; low <= high; low++, high--)
        {
            var index = ReferenceEquals(list[high], item) ? high : ReferenceEquals(list[low], item) ? low : -1;
            if (index < 0)
                continue;

            list.RemoveAt(index);
            return;
        }
    }
}
