namespace Artwork.Maps;

/// <summary>A city and the part of a state that it rules.</summary>
/// <param name="id">Counts from 1.</param>
internal sealed class City(int id, int x, int y)
{
    public int Id => id;

    public int X => x;

    public int Y => y;

    /// <summary>From 1 on.</summary>
    public int State { get; set; }

    /// <summary>From 1 on; the state's capital has 1.</summary>
    public int Part { get; set; }
}
