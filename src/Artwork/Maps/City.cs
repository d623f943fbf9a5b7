namespace Artwork.Maps;

/// <summary>A city with its province.</summary>
/// <param name="id">Starts at 1.</param>
internal sealed class City(int id, int x, int y)
{
    public int Id => id;

    public int X => x;

    public int Y => y;

    /// <summary>The id of the state, starting at 1.</summary>
    public int State { get; set; }

    /// <summary>The id of the province within the state. The capital's province has the id 1.</summary>
    public int Province { get; set; }
}
