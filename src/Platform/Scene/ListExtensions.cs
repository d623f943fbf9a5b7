namespace Platform;

internal static class ListExtensions
{
    /// <summary>
    /// Removes an object. Most go in the order in which they came, or the other way round, so a long list is searched from
    /// both ends.
    /// </summary>
    public static void RemoveSame<T>(this List<T> list, T item) where T : class
    {
        for (int low = 0, high = list.Count - 1; low <= high; low++, high--)
        {
            var place = ReferenceEquals(list[high], item) ? high : ReferenceEquals(list[low], item) ? low : -1;
            if (place < 0)
                continue;

            list.RemoveAt(place);
            return;
        }
    }
}
