using System.Runtime.InteropServices;

namespace GameEngine.SceneNS;

/// <summary>One search for the shortest way. It keeps only what may still be part of it.</summary>
internal sealed class PathSearch
{
    private readonly PathHeap _heap = new();
    private readonly Dictionary<int, Reached> _places = [];

    public PathHeapPoint this[int number] => _heap[number];

    public void Begin(int start)
    {
        _heap.Clear();
        _places.Clear();
        Reach(0, new PathHeapPoint(start, -1, 0));
    }

    /// <summary>Notes a way to a place, unless a better one is known.</summary>
    public void Reach(double key, PathHeapPoint point)
    {
        ref var place = ref CollectionsMarshal.GetValueRefOrAddDefault(_places, point.Id, out var isKnown);
        if (!isKnown)
            (place.Free, place.PastCity) = (double.MaxValue, double.MaxValue);
        if (place.IsLeft || key >= place.Free || (point.HasPassedCity && key >= place.PastCity))
            return;

        if (point.HasPassedCity)
            place.PastCity = key;
        else
            place.Free = key;
        _heap.Insert(key, point);
    }

    public bool Pop(out int number) => _heap.Pop(out number);

    /// <summary>Whether the search goes on from a place now, which it does once.</summary>
    public bool Leave(int id)
    {
        ref var place = ref CollectionsMarshal.GetValueRefOrNullRef(_places, id);
        if (place.IsLeft)
            return false;

        return place.IsLeft = true;
    }

    /// <summary>The nearest ways to a place. One that has passed a city may end sooner, so it doesn't count against others.</summary>
    private struct Reached
    {
        public double Free;
        public double PastCity;
        public bool IsLeft;
    }
}
