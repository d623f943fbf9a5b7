namespace Platform;

/// <summary>Sorts canvases from back to front.</summary>
internal static class CanvasSorter
{
    /// <summary>Sorts by layer, then by order, then by position in the tree. The sort is stable.</summary>
    public static void Sort(List<Canvas> canvases)
    {
        // Insertion sort: it is stable, and the list is short and almost sorted.
        for (var i = 1; i < canvases.Count; i++)
        {
            var canvas = canvases[i];
            var j = i;
            for (; j > 0 && Compare(canvases[j - 1], canvas) > 0; j--)
                canvases[j] = canvases[j - 1];
            canvases[j] = canvas;
        }
    }

    private static int Compare(Canvas a, Canvas b)
    {
        var byLayer = SortingLayers.IndexOf(a.SortingLayer).CompareTo(SortingLayers.IndexOf(b.SortingLayer));
        if (byLayer != 0)
            return byLayer;

        var byOrder = a.SortingOrder.CompareTo(b.SortingOrder);
        return byOrder != 0 ? byOrder : CompareTreeOrder(a.Transform, b.Transform);
    }

    /// <summary>Parents come before their children, and earlier siblings before later ones.</summary>
    private static int CompareTreeOrder(Transform a, Transform b)
    {
        if (a.Root != b.Root)
            return 0;
        if (b.IsChildOf(a))
            return a == b ? 0 : -1;
        if (a.IsChildOf(b))
            return 1;

        while (!b.IsChildOf(a.Parent!))
            a = a.Parent!;
        while (b.Parent != a.Parent)
            b = b.Parent!;
        return a.SiblingIndex.CompareTo(b.SiblingIndex);
    }
}
