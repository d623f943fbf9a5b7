namespace Artwork.Maps;

/// <summary>The natural landscape, with values at the corners of the map squares.</summary>
internal sealed class Terrain
{
    /// <param name="size">Map squares per side.</param>
    public Terrain(MapPlan plan, int size)
    {
        Size = size;
        var corners = size + 1;
        var sketch = new Sketch(plan, size);
        Waters = new Waters(corners, sketch);
        Heights = new Erosion(size, plan.Seed + 4, Waters.IsSea, sketch.Rise);
        Waters.AddRivers(Heights);
        ToLand = FloatGrid.DistanceTo(corners, (x, y) => Waters[x, y] == Water.None);
        ToWater = FloatGrid.DistanceTo(corners, (x, y) => Waters[x, y] != Water.None);
        ToSea = FloatGrid.DistanceTo(corners, (x, y) => Waters[x, y] == Water.Sea);
        Climate = new Climate(corners, plan.Seed + 5, Waters, Heights);
        ToSnowLine = FloatGrid.DistanceTo(corners, (x, y) => Climate.IsSnowy(x, y) is var isSnowy
            && (Climate.IsSnowy(x + 1, y) != isSnowy || Climate.IsSnowy(x, y + 1) != isSnowy));
    }

    public int Size { get; }

    public Waters Waters { get; }

    public Erosion Heights { get; }

    public Climate Climate { get; }

    /// <summary>Distances in map squares.</summary>
    public FloatGrid ToLand { get; }

    public FloatGrid ToWater { get; }

    public FloatGrid ToSea { get; }

    /// <summary>The distance to the border of permanent snow.</summary>
    public FloatGrid ToSnowLine { get; }
}
