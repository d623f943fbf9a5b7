/*
 * Builds nine ground patches whose look depends on the season, and yields each under a number
 * followed by "_0". Each builder treats height 0 as the ground, scatters objects with random
 * numbers from its own seeded mesh and, if it casts a shadow, adds that last. AddSnowAndLower then
 * puts snow on the finished mesh in winter and shifts it down. BuildGrass also lays the base for
 * flowers, undergrowth and desert plants, which add their objects to the mesh it returns. Fields
 * skip the snow step, since AddParcel draws their winter look itself.
 */
namespace Artwork;

/// <summary>Patches of small objects on the ground, such as flowers, boulders, crops and houses.</summary>
internal sealed class Details : Model
{
    /// <summary>The height above the ground at which the game places details.</summary>
    private const float LiftHeight = 0.3f;

    /// <summary>The sway of grass and flowers. At 1, the shader lights them like the ground.</summary>
    private const float BladeSway = 1;

    private bool IsSnowy => Season == Season.Winter;

    /// <summary>
    /// Spring takes the default case. BuildGrass varies this tint from tuft to tuft. The
    /// undergrowth uses it in winter only, and the desert plants have a fixed tint instead.
    /// </summary>
    private Vector3 GrassColor => Season switch
    {
        Season.Autumn => new Vector3(0.78f, 0.68f, 0.34f),
        Season.Winter => new Vector3(0.72f, 0.68f, 0.52f),
        Season.Summer => new Vector3(0.56f, 0.68f, 0.3f),
        _ => new Vector3(0.54f, 0.72f, 0.32f),
    };

    protected override IEnumerable<(string Name, MeshBuilder Mesh)> Build()
    {
        yield return ("1_0", AddSnowAndLower(BuildFlowers()));
        yield return ("2_0", AddSnowAndLower(BuildBoulders()));
        yield return ("3_0", AddSnowAndLower(BuildGrass(3, 70, 4.2f, 0.4f, 0.9f, GrassColor)));
        // The amount is 0 because AddParcel already draws furrows and stubble for winter. It
        // applies to the whole mesh, so the hedge gets no snow either.
        yield return ("4_0", AddSnowAndLower(BuildField(4), snowAmount: 0));
        // Taller than the grass above and more than twice as dense: 46 tufts within radius 2.2 are
        // about 3 per square unit, against 1.3 for 70 tufts within 4.2.
        yield return ("5_0", AddSnowAndLower(BuildGrass(
            5, 46, 2.2f, 0.9f, 1.7f, IsSnowy ? new Vector3(0.74f, 0.66f, 0.48f) : new Vector3(0.6f, 0.63f, 0.33f))));
        yield return ("6_0", AddSnowAndLower(BuildUndergrowth()));
        yield return ("7_0", AddSnowAndLower(BuildHamlet()));
        // The seed is 5 and not 8 because BuildField gives odd seeds two parcels and even seeds
        // three. With 8, this field would repeat the parcel widths of the other one.
        yield return ("8_0", AddSnowAndLower(BuildField(5), snowAmount: 0));
        yield return ("9_0", AddSnowAndLower(BuildDesertPlants()));
    }

    /// <param name="snowAmount">From 0 to 1. Only used in winter.</param>
    private MeshBuilder AddSnowAndLower(MeshBuilder mesh, float snowAmount = 0.6f)
    {
        if (IsSnowy && snowAmount > 0)
            mesh.AddSnow(snowAmount);
        // The game's lift cancels this shift: a vertex built at height 0 moves to -0.3 here and is
        // back on the ground once the detail is placed.
        var lowered = new MeshBuilder(0);
        lowered.Add(mesh, new Vector3(0, -LiftHeight, 0));
        return lowered;
    }

    /// <summary>
    /// Groups of flowers, each with one color. In autumn only dry stalks are left, and in winter they stick out of the snow.
    /// </summary>
    private MeshBuilder BuildFlowers()
    {
        var mesh = BuildGrass(1, 44, 3.8f, 0.25f, 0.5f, GrassColor);
        // Relies on Autumn and Winter coming after Summer in the enum. Both get the plain grass,
        // so the colors below need to cover only spring and summer.
        if (Season > Season.Summer)
            return mesh;

        ReadOnlySpan<Vector3> colors = Season == Season.Spring
            ? [new(1, 0.98f, 0.9f), new(0.97f, 0.7f, 0.78f), new(1, 0.88f, 0.36f), new(0.72f, 0.62f, 0.95f)]
            : [new(0.93f, 0.3f, 0.2f), new(1, 0.96f, 0.85f), new(1, 0.8f, 0.25f), new(0.5f, 0.5f, 0.92f)];
        // The nine groups take the four colors in turn, so the first color goes to groups 0, 4 and
        // 8, and the others to two groups each.
        for (var group = 0; group < 9; group++)
        {
            var center = GetRandomPosition(mesh, 3.4f);
            for (var i = 0; i < 9; i++)
            {
                // The height of 0.25 to 0.5 equals the range of blade heights passed to BuildGrass
                // above, which keeps the flowers level with the tips of the grass.
                var position = center + new Vector3(mesh.Random(-0.9f, 0.9f), mesh.Random(0.25f, 0.5f), mesh.Random(-0.7f, 0.7f));
                var color = colors[group % colors.Length] * mesh.Random(0.88f, 1);
                var (left, right) = (position + new Vector3(-0.13f, 0, -0.08f), position + new Vector3(0.13f, 0, -0.08f));
                mesh.Add(left, position + new Vector3(0, 0.03f, 0.16f), right, Vector3.UnitY, color, BladeSway);
            }
        }

        return mesh;
    }

    private MeshBuilder BuildBoulders()
    {
        var mesh = new MeshBuilder(2);
        for (var i = 0; i < 9; i++)
        {
            // The first stone is fixed in size and place, so the patch has one dominant boulder,
            // at least 1.8 times as large as any other.
            var size = i == 0 ? 1.1f : mesh.Random(0.18f, 0.6f);
            var position = i == 0 ? Vector3.Zero : GetRandomPosition(mesh, 2.6f);
            var tint = new Vector3(0.63f, 0.6f, 0.55f) * mesh.Random(0.85f, 1.1f);
            mesh.AddStone(position + new Vector3(0, size * 0.2f, 0), new Vector3(size, size * 0.72f, size * 0.85f), tint, 0.3f);
        }

        // The call takes no objects, so it can go only by what the mesh already holds. Add new
        // objects before it, here and in the other builders.
        mesh.AddShadow();
        return mesh;
    }

    private MeshBuilder BuildUndergrowth()
    {
        var mesh = BuildGrass(6, 30, 2.4f, 0.3f, 0.7f, IsSnowy ? GrassColor : new Vector3(0.4f, 0.56f, 0.24f));
        mesh.AddBox(new Vector3(0, 0, 0), new Vector3(2.6f, 0.36f, 0.38f), 0.4f, new Vector3(0.42f, 0.32f, 0.24f));
        mesh.AddBox(new Vector3(0.5f, 0.1f, 0.3f), new Vector3(0.8f, 0.16f, 0.16f), 1.4f, new Vector3(0.38f, 0.29f, 0.22f));
        mesh.AddStone(new Vector3(-1.4f, 0.1f, 0.8f), new Vector3(0.5f, 0.34f, 0.42f), new Vector3(0.52f, 0.56f, 0.44f), 0.3f);
        mesh.AddShadow();
        return mesh;
    }

    private MeshBuilder BuildDesertPlants()
    {
        var mesh = BuildGrass(9, 26, 3, 0.2f, 0.5f, new Vector3(0.66f, 0.58f, 0.3f));
        for (var i = 0; i < 5; i++)
        {
            // The arm's measures follow from the trunk's height. At height 1 the arm starts at
            // 0.45 and ends at 0.85, below the top of the trunk, and the box spans 0.02 to 0.32
            // sideways to join the two.
            var (position, height) = (GetRandomPosition(mesh, 2.8f), mesh.Random(0.7f, 1.5f));
            var green = new Vector3(0.36f, 0.48f, 0.28f) * mesh.Random(0.9f, 1.1f);
            mesh.AddCone(position, 0.2f, 0.16f, height, 6, green);
            mesh.AddCone(position + new Vector3(0.3f, height * 0.45f, 0), 0.11f, 0.09f, height * 0.4f, 5, green);
            mesh.AddBox(position + new Vector3(0.17f, height * 0.42f, 0), new Vector3(0.3f, 0.14f, 0.14f), 0, green);
        }

        mesh.AddStone(new Vector3(1.2f, 0.1f, -0.9f), new Vector3(0.7f, 0.4f, 0.5f), new Vector3(0.72f, 0.48f, 0.34f), 0.3f);
        mesh.AddShadow();
        return mesh;
    }

    /// <summary>Tufts of grass in a round patch.</summary>
    private static MeshBuilder BuildGrass(int seed, int tuftCount, float radius, float minHeight, float maxHeight, Vector3 tint)
    {
        var mesh = new MeshBuilder(seed);
        for (var i = 0; i < tuftCount; i++)
        {
            var (foot, color) = (GetRandomPosition(mesh, radius), tint * mesh.Random(0.82f, 1.12f));
            for (var blade = -1; blade <= 1; blade++)
            {
                // The random part is smaller than the offset of 0.22, so the outer blades always
                // lean outwards, by 0.12 to 0.32, and the tuft keeps its fan shape.
                var tip = foot + new Vector3(blade * 0.22f + mesh.Random(-0.1f, 0.1f), mesh.Random(minHeight, maxHeight),
                    mesh.Random(-0.15f, 0.15f));
                // Each blade is added once for each side, so that it shows from the front and from
                // behind.
                foreach (var side in (ReadOnlySpan<Vector3>)[Vector3.UnitZ, -Vector3.UnitZ])
                    mesh.Add(foot - new Vector3(0.08f, 0, 0), tip, foot + new Vector3(0.08f, 0, 0.04f), side, color, BladeSway);
            }
        }

        return mesh;
    }

    /// <summary>
    /// The square root spreads points evenly over the disc. A draw of 0.25 gives half the radius,
    /// and that inner circle has a quarter of the area; without the root, points would crowd in the
    /// center.
    /// </summary>
    private static Vector3 GetRandomPosition(MeshBuilder mesh, float radius)
    {
        var (sin, cos) = MathF.SinCos(mesh.Random(0, MathF.Tau));
        return new Vector3(cos, 0, sin) * MathF.Sqrt(mesh.Random(0, 1)) * radius;
    }

    /// <summary>Parcels side by side, each with a different crop, and a hedge along one side.</summary>
    private MeshBuilder BuildField(int seed)
    {
        var mesh = new MeshBuilder(seed);
        var crops = GetCrops(Season);
        const float length = 11.2f;
        // The seed also picks the layout. Both sets of widths add up to 8.3, so the parcels reach
        // from -4.2 to 4.1 and stay clear of the hedge at 4.5.
        ReadOnlySpan<float> widths = seed % 2 == 0 ? [3.2f, 2.1f, 3] : [4.4f, 3.9f];
        var start = -4.2f;
        for (var i = 0; i < widths.Length; i++)
        {
            // The seed shifts the order of crops: seed 4 takes 1, 2, 0 and seed 5 takes 2, 0. In
            // winter, with two crops, seed 4 takes 0, 1, 0, so neighbors still differ. The 0.25
            // taken off the width leaves a gap between parcels.
            AddParcel(mesh, new Vector3(0, 0, start + widths[i] / 2), length, widths[i] - 0.25f, crops[(i + seed) % crops.Length]);
            start += widths[i];
        }

        for (var i = 0; i < 9; i++)
        {
            var position = new Vector3((i - 4) * 1.25f + mesh.Random(-0.2f, 0.2f), 0.25f, 4.5f);
            if (IsSnowy)
                mesh.Add(Trees.BuildBareTree(new MeshBuilder(i), 0.7f, 0.45f), position);
            else
                mesh.AddLeaves(position, new Vector3(0.75f, 0.5f, 0.42f), new Vector3(0.3f, 0.44f, 0.2f) * mesh.Random(0.9f, 1.15f), 0.05f);
        }

        mesh.AddShadow();
        return mesh;
    }

    /// <summary>
    /// The last number of a crop is its height. No season may have an empty array, since BuildField
    /// takes the index modulo the length.
    /// </summary>
    private static Crop[] GetCrops(Season season) => season switch
    {
        Season.Spring => [new(0.46f, 0.64f, 0.26f, 0.2f), new(0.62f, 0.72f, 0.32f, 0.24f), new(0.44f, 0.33f, 0.22f, 0.1f)],
        Season.Summer => [new(0.9f, 0.75f, 0.33f, 0.5f), new(0.8f, 0.66f, 0.3f, 0.45f), new(0.4f, 0.55f, 0.22f, 0.4f)],
        Season.Autumn => [new(0.72f, 0.57f, 0.3f, 0.12f), new(0.42f, 0.3f, 0.2f, 0.1f), new(0.62f, 0.5f, 0.2f, 0.3f)],
        _ => [new(0.84f, 0.73f, 0.52f, 0.36f), new(0.66f, 0.55f, 0.4f, 0.3f)],
    };

    private void AddParcel(MeshBuilder mesh, Vector3 center, float length, float width, Crop crop)
    {
        if (!IsSnowy)
            mesh.AddBox(center, new Vector3(length, 0.07f, width), 0, new Vector3(0.45f, 0.35f, 0.23f));
        const float rowWidth = 0.42f;
        // Rounds down, and the rows are centered so that the rest is split between both edges. A
        // width of 1.85 gives 4 rows, at -0.63, -0.21, 0.21 and 0.63 from the center.
        var rows = (int)(width / rowWidth);
        for (var row = 0; row < rows; row++)
        {
            var position = center + new Vector3(0, 0.05f, (row - (rows - 1) / 2f) * rowWidth);
            if (IsSnowy)
            {
                AddFurrow(mesh, position, length, rowWidth);
                AddStubble(mesh, position, length, crop);
                continue;
            }

            // A row fills 0.62 of its spacing, which leaves soil visible in between. The random
            // lengths make the ends of the rows uneven.
            var size = new Vector3(length - mesh.Random(0.2f, 0.6f), crop.Height * mesh.Random(0.85f, 1.1f), rowWidth * 0.62f);
            mesh.AddBox(position, size, 0, crop.Tint * mesh.Random(0.92f, 1.08f));
        }
    }

    /// <summary>Adds the shade of a furrow under snow. It fades out at both ends.</summary>
    private static void AddFurrow(MeshBuilder mesh, Vector3 center, float length, float width)
    {
        var shade = new Vector3(0.42f, 0.54f, 0.78f);
        // X is a fraction of the length, and transparency 1 is invisible. At length 11.2 the shade
        // fades in over the outer 2.24 at each end.
        ReadOnlySpan<(float X, float Transparency)> columns = [(-0.5f, 1), (-0.3f, 0.6f), (0.3f, 0.6f), (0.5f, 1)];
        for (var i = 1; i < columns.Length; i++)
        {
            var (left, right) = (columns[i - 1], columns[i]);
            var (a, b, c, d) = (At(left, 0), At(right, 0), At(left, 1), At(right, 1));
            mesh.AddDecalTriangle(a, b, c);
            mesh.AddDecalTriangle(b, c, d);
        }

        // The edge at across 0 is fully transparent, so the shade grows across the furrow and
        // stops sharply at the other edge, where the next row begins.
        MeshBuilder.Vertex At((float X, float Transparency) column, float across) =>
            new(center + new Vector3(column.X * length, 0, (across - 0.5f) * width), shade, 0, across == 0 ? 1 : column.Transparency);
    }

    /// <summary>Adds stubble that shows through the snow in some places.</summary>
    private static void AddStubble(MeshBuilder mesh, Vector3 center, float length, Crop crop)
    {
        for (var x = -length / 2; x < length / 2; x += mesh.Random(0.2f, 0.6f))
        {
            var position = center + new Vector3(x, 0, mesh.Random(-0.06f, 0.06f));
            // The chance of a blade follows a wave between 0 and 1. It depends on the position in
            // the whole field, not in the row, so bare and overgrown places continue across
            // neighboring rows.
            if (mesh.Random(0, 1) < 0.5f + 0.5f * MathF.Sin(position.X * 0.9f + position.Z * 1.7f))
                mesh.AddBlade(position, new Vector3(mesh.Random(-0.06f, 0.06f), crop.Height, 0.05f), 0.11f, crop.Tint, crop.Tint * 1.15f,
                    BladeSway);
        }
    }

    /// <summary>A few farmhouses around a yard.</summary>
    private MeshBuilder BuildHamlet()
    {
        var mesh = new MeshBuilder(7);
        ReadOnlySpan<(float X, float Z, float Angle)> houses =
            [(-2.2f, 0.8f, 0.3f), (0.4f, 1.9f, -0.2f), (2.3f, 0.1f, 1.3f), (-0.9f, -1.8f, 0.1f), (1.8f, -2.1f, 0.7f)];
        // One random factor scales all three dimensions, so houses differ in size but keep their
        // proportions.
        foreach (var (x, z, angle) in houses)
            mesh.AddHouse(new Vector3(x, 0, z), new Vector3(1.5f, 0.75f, 1) * mesh.Random(0.9f, 1.25f), angle, House.Thatch);
        mesh.AddShadow();
        return mesh;
    }

    /// <summary>
    /// Height is that of a row before random variation, and in winter that of the stubble.
    /// </summary>
    private readonly record struct Crop(Vector3 Tint, float Height)
    {
        public Crop(float red, float green, float blue, float height) : this(new Vector3(red, green, blue), height)
        {
        }
    }
}
