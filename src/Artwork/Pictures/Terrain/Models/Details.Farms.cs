namespace Artwork;

/// <summary>What farmers have made.</summary>
internal sealed partial class Details
{
    /// <summary>Parcels side by side, each with its own crop, and a hedge along one side.</summary>
    private Solid Field(int seed)
    {
        var solid = new Solid(seed);
        var soil = IsWhite ? new Vector3(0.8f, 0.86f, 0.95f) : new Vector3(0.45f, 0.35f, 0.23f);
        var crops = CropsOf(Season);
        const float length = 11.2f;
        ReadOnlySpan<float> widths = seed % 2 == 0 ? [3.2f, 2.1f, 3] : [4.4f, 3.9f];
        var start = -4.2f;
        for (var i = 0; i < widths.Length; i++)
        {
            AddParcel(solid, new Vector3(0, 0, start + widths[i] / 2), length, widths[i] - 0.25f, soil, crops[(i + seed) % crops.Length]);
            start += widths[i];
        }

        for (var i = 0; i < 9; i++)
        {
            var place = new Vector3((i - 4) * 1.25f + solid.Random(-0.2f, 0.2f), 0.25f, 4.5f);
            if (IsWhite)
                solid.Add(Trees.BareTree(new Solid(i), 0.7f, 0.45f), place);
            else
                solid.AddLeaves(place, new Vector3(0.75f, 0.5f, 0.42f), new Vector3(0.3f, 0.44f, 0.2f) * solid.Random(0.9f, 1.15f), 0.05f);
        }

        solid.AddShadow();
        return solid;
    }

    private static Crop[] CropsOf(Season season) => season switch
    {
        Season.Spring => [new(0.46f, 0.64f, 0.26f, 0.2f), new(0.62f, 0.72f, 0.32f, 0.24f), new(0.44f, 0.33f, 0.22f, 0.1f)],
        Season.Summer => [new(0.9f, 0.75f, 0.33f, 0.5f), new(0.8f, 0.66f, 0.3f, 0.45f), new(0.4f, 0.55f, 0.22f, 0.4f)],
        Season.Autumn => [new(0.72f, 0.57f, 0.3f, 0.12f), new(0.42f, 0.3f, 0.2f, 0.1f), new(0.62f, 0.5f, 0.2f, 0.3f)],
        _ => [new(0.74f, 0.65f, 0.5f, 0.04f), new(0.64f, 0.72f, 0.85f, 0.02f), new(0.62f, 0.52f, 0.43f, 0.06f)],
    };

    /// <summary>In winter only stubble looks out of the snow.</summary>
    private void AddParcel(Solid solid, Vector3 middle, float length, float width, Vector3 soil, Crop crop)
    {
        solid.AddBox(middle, new Vector3(length, 0.07f, width), 0, soil);
        const float rowWidth = 0.42f;
        var rows = (int)(width / rowWidth);
        for (var row = 0; row < rows; row++)
        {
            // Snow has blown over one end of a row.
            var hidden = solid.Random(0.2f, 0.6f) * (IsWhite ? 9 : 1);
            var aside = IsWhite ? hidden * (row % 2 - 0.5f) : 0;
            var place = middle + new Vector3(aside, 0.05f, (row - (rows - 1) / 2f) * rowWidth);
            var size = new Vector3(length - hidden, crop.Height * solid.Random(0.85f, 1.1f), rowWidth * (IsWhite ? 0.3f : 0.62f));
            solid.AddBox(place, size, 0, crop.Tint * solid.Random(0.92f, 1.08f));
        }
    }

    /// <summary>A few farmhouses around a yard, with a barn.</summary>
    private Solid Hamlet()
    {
        var solid = new Solid(7);
        ReadOnlySpan<(float X, float Z, float Turn)> houses =
            [(-2.2f, 0.8f, 0.3f), (0.4f, 1.9f, -0.2f), (2.3f, 0.1f, 1.3f), (-0.9f, -1.8f, 0.1f), (1.8f, -2.1f, 0.7f)];
        foreach (var (x, z, turn) in houses)
            solid.AddHouse(new Vector3(x, 0, z), new Vector3(1.5f, 0.75f, 1) * solid.Random(0.9f, 1.25f), turn, House.Thatch);
        solid.AddShadow();
        return solid;
    }

    private readonly record struct Crop(Vector3 Tint, float Height)
    {
        public Crop(float red, float green, float blue, float height) : this(new Vector3(red, green, blue), height)
        {
        }
    }
}
