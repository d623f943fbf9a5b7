/*
 * Builds fields of crop strips with a hedge, and a group of farmhouses. Field divides its width
 * into parcels, takes crops from CropsOf and hands each parcel to AddParcel, which lays rows of
 * crops on soil or, in winter, furrows and stubble without soil. Field and Hamlet put their ground
 * at height 0, and Build passes their results through Lower.
 */
namespace Artwork;

// Fields and farmhouses.
internal sealed partial class Details
{
    /// <summary>Parcels side by side, each with a different crop, and a hedge along one side.</summary>
    private Solid Field(int seed)
    {
        var solid = new Solid(seed);
        var crops = CropsOf(Season);
        const float length = 11.2f;
        // Both layouts add up to 8.3, so the parcels reach from -4.2 to 4.1 and end before the
        // hedge at 4.5. Changed widths should keep that sum.
        ReadOnlySpan<float> widths = seed % 2 == 0 ? [3.2f, 2.1f, 3] : [4.4f, 3.9f];
        var start = -4.2f;
        for (var i = 0; i < widths.Length; i++)
        {
            // The seed shifts the choice of crops, and neighbours differ: seed 4 gives 1, 2, 0
            // with three crops, and 0, 1, 0 with winter's two. Taking 0.25 off the width leaves a
            // gap between parcels.
            AddParcel(solid, new Vector3(0, 0, start + widths[i] / 2), length, widths[i] - 0.25f, crops[(i + seed) % crops.Length]);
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

    /// <summary>
    /// No list may be empty, because Field takes its index modulo the length. Winter's heights are
    /// those of the stubble.
    /// </summary>
    private static Crop[] CropsOf(Season season) => season switch
    {
        Season.Spring => [new(0.46f, 0.64f, 0.26f, 0.2f), new(0.62f, 0.72f, 0.32f, 0.24f), new(0.44f, 0.33f, 0.22f, 0.1f)],
        Season.Summer => [new(0.9f, 0.75f, 0.33f, 0.5f), new(0.8f, 0.66f, 0.3f, 0.45f), new(0.4f, 0.55f, 0.22f, 0.4f)],
        Season.Autumn => [new(0.72f, 0.57f, 0.3f, 0.12f), new(0.42f, 0.3f, 0.2f, 0.1f), new(0.62f, 0.5f, 0.2f, 0.3f)],
        _ => [new(0.84f, 0.73f, 0.52f, 0.36f), new(0.66f, 0.55f, 0.4f, 0.3f)],
    };

    private void AddParcel(Solid solid, Vector3 middle, float length, float width, Crop crop)
    {
        if (!IsWhite)
            solid.AddBox(middle, new Vector3(length, 0.07f, width), 0, new Vector3(0.45f, 0.35f, 0.23f));
        const float rowWidth = 0.42f;
        // Only whole rows fit: a parcel of 2.95 gets 7, placed from -1.26 to 1.26 around its
        // middle, and what is left over stays bare at both sides.
        var rows = (int)(width / rowWidth);
        for (var row = 0; row < rows; row++)
        {
            var place = middle + new Vector3(0, 0.05f, (row - (rows - 1) / 2f) * rowWidth);
            if (IsWhite)
            {
                AddFurrow(solid, place, length, rowWidth);
                AddStubble(solid, place, length, crop);
                continue;
            }

            // A row fills 0.62 of its share, so that soil shows between it and the next.
            var size = new Vector3(length - solid.Random(0.2f, 0.6f), crop.Height * solid.Random(0.85f, 1.1f), rowWidth * 0.62f);
            solid.AddBox(place, size, 0, crop.Tint * solid.Random(0.92f, 1.08f));
        }
    }

    /// <summary>Adds the shade of a furrow under snow, which has filled both of its ends.</summary>
    private static void AddFurrow(Solid solid, Vector3 middle, float length, float width)
    {
        var shade = new Vector3(0.42f, 0.54f, 0.78f);
        // X is a fraction of the length. The shade fades out over the last fifth at both ends,
        // 2.24 of 11.2, and also across the furrow, since the edge at 0 is wholly clear.
        ReadOnlySpan<(float X, float Clear)> columns = [(-0.5f, 1), (-0.3f, 0.6f), (0.3f, 0.6f), (0.5f, 1)];
        for (var i = 1; i < columns.Length; i++)
        {
            var (left, right) = (columns[i - 1], columns[i]);
            var (a, b, c, d) = (At(left, 0), At(right, 0), At(left, 1), At(right, 1));
            solid.AddVeil(a, b, c);
            solid.AddVeil(b, c, d);
        }

        Solid.Corner At((float X, float Clear) column, float across) =>
            new(middle + new Vector3(column.X * length, 0, (across - 0.5f) * width), shade, 0, across == 0 ? 1 : column.Clear);
    }

    /// <summary>Adds stubble that shows through the snow in some places.</summary>
    private static void AddStubble(Solid solid, Vector3 middle, float length, Crop crop)
    {
        // The step is at least 0.2, which spaces the blades unevenly and still brings the loop to
        // its end.
        for (var x = -length / 2; x < length / 2; x += solid.Random(0.2f, 0.6f))
        {
            var place = middle + new Vector3(x, 0, solid.Random(-0.06f, 0.06f));
            // The sine turns the place into a chance from 0 to 1, so stubble stands thick in some
            // spots and is missing in others. It uses the place and not the row, so these spots
            // run on across neighbouring rows.
            if (solid.Random(0, 1) < 0.5f + 0.5f * MathF.Sin(place.X * 0.9f + place.Z * 1.7f))
                solid.AddBlade(place, new Vector3(solid.Random(-0.06f, 0.06f), crop.Height, 0.05f), 0.11f, crop.Tint, crop.Tint * 1.15f, Blade);
        }
    }

    /// <summary>A few farmhouses and a barn around a yard.</summary>
    private Solid Hamlet()
    {
        var solid = new Solid(7);
        ReadOnlySpan<(float X, float Z, float Turn)> houses =
            [(-2.2f, 0.8f, 0.3f), (0.4f, 1.9f, -0.2f), (2.3f, 0.1f, 1.3f), (-0.9f, -1.8f, 0.1f), (1.8f, -2.1f, 0.7f)];
        // One factor scales all three sides, so houses differ in size but keep their proportions.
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
