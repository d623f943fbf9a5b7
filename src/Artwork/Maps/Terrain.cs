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
        Waters = new WaterMap(corners, sketch);
        Land = new ErodedLand(size, plan.Seed + 4, Waters.IsSea, sketch.GetUplift);
        Waters.AddRivers(Land);
        DistanceToLand = FloatGrid.CreateDistanceField(corners, (x, y) => Waters[x, y] == Water.None);
        DistanceToWater = FloatGrid.CreateDistanceField(corners, (x, y) => Waters[x, y] != Water.None);
        DistanceToSea = FloatGrid.CreateDistanceField(corners, (x, y) => Waters[x, y] == Water.Sea);
        Climate = new Climate(corners, plan.Seed + 5, Waters, Land);
        DistanceToSnowLine = FloatGrid.CreateDistanceField(corners, (x, y) => Climate.HasPermanentSnow(x, y) is var isSnowy
            && (Climate.HasPermanentSnow(x + 1, y) != isSnowy || Climate.HasPermanentSnow(x, y + 1) != isSnowy));
    }

    public int Size { get; }

    public WaterMap Waters { get; }

    public ErodedLand Land { get; }

    public Climate Climate { get; }

    /// <summary>The distance to the nearest land in map squares; 0 on land.</summary>
    public FloatGrid DistanceToLand { get; }

    /// <summary>The distance to the nearest sea, lake or river in map squares.</summary>
    public FloatGrid DistanceToWater { get; }

    /// <summary>The distance to the sea in map squares.</summary>
    public FloatGrid DistanceToSea { get; }

    /// <summary>The distance to the border of permanent snow in map squares.</summary>
    public FloatGrid DistanceToSnowLine { get; }
}
