namespace Artwork.Maps;

/// <summary>The land as nature made it, at the corners of the map's squares.</summary>
internal sealed class Terrain
{
    /// <param name="size">Squares a side.</param>
    public Terrain(MapPlan plan, int size)
    {
        Size = size;
        var corners = size + 1;
        var sketch = new Sketch(plan, size);
        Waters = new Waters(corners, sketch);
        Heights = new Erosion(size, plan.Seed + 4, Waters.IsSea, sketch.Rise);
        Waters.AddRivers(Heights);
        ToLand = Field.DistanceTo(corners, (x, y) => Waters[x, y] == Water.None);
        ToWater = Field.DistanceTo(corners, (x, y) => Waters[x, y] != Water.None);
        ToSea = Field.DistanceTo(corners, (x, y) => Waters[x, y] == Water.Sea);
        Climate = new Climate(corners, plan.Seed + 5, Waters, Heights);
        ToSnowLine = Field.DistanceTo(corners, (x, y) => Climate.IsSnowy(x, y) is var isSnowy
            && (Climate.IsSnowy(x + 1, y) != isSnowy || Climate.IsSnowy(x, y + 1) != isSnowy));
    }

    public int Size { get; }

    public Waters Waters { get; }

    public Erosion Heights { get; }

    public Climate Climate { get; }

    /// <summary>Distances in squares.</summary>
    public Field ToLand { get; }

    public Field ToWater { get; }

    public Field ToSea { get; }

    /// <summary>To the edge of the snow that never melts.</summary>
    public Field ToSnowLine { get; }
}
