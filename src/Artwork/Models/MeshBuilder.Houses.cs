namespace Artwork;

// Houses with timber frames, windows, a chimney and rows of roof tiles.
internal sealed partial class MeshBuilder
{
    /// <summary>The distance between a wall and the details on it, which prevents z-fighting.</summary>
    private const float DetailOffset = 0.012f;

    /// <summary>Rows of roof tiles. The upper edge of each row is darker.</summary>
    private const int RoofTileRowCount = 4;

    private static readonly Vector3 s_glassColor = new(0.17f, 0.2f, 0.27f);
    private static readonly Vector3 s_woodColor = new(0.4f, 0.27f, 0.17f);

    /// <summary>Adds a house whose roof extends beyond its walls.</summary>
    /// <param name="size">Width, height of the walls, and depth.</param>
    public void AddHouse(Vector3 baseCenter, Vector3 size, float angle, House house)
    {
        var (wall, tiles) = (house.WallColor * Random(0.94f, 1.04f), house.RoofColor * Random(0.86f, 1.14f));
        var body = new MeshBuilder(0);
        body.AddBox(Vector3.Zero, size, 0, wall);
        for (var side = 0; side < 4; side++)
        {
            var outwards = side switch { 0 => -Vector3.UnitZ, 1 => Vector3.UnitX, 2 => Vector3.UnitZ, _ => -Vector3.UnitX };
            var (width, depth) = side % 2 == 0 ? (size.X, size.Z) : (size.Z, size.X);
            body.AddFacade(outwards * (depth / 2 + DetailOffset), width, size.Y, outwards, house.BeamColor);
        }

        var roof = new Vector3(size.X * 1.14f, size.Z * 0.68f, size.Z * 1.3f);
        body.AddRoofTiles(size.Y * 0.94f, roof, tiles);
        foreach (var end in (ReadOnlySpan<float>)[-size.X / 2, size.X / 2])
            body.AddGable(new Vector3(end, size.Y * 0.94f, 0), roof, wall, house.BeamColor);
        body.AddBox(new Vector3(size.X * 0.26f, size.Y + roof.Y * 0.4f, size.Z * 0.14f), new Vector3(0.14f, 0.36f, 0.14f), 0, wall * 0.72f);
        Add(body, baseCenter, angle);
    }

    /// <summary>Adds a church with a tower on its west side.</summary>
    public void AddChurch(Vector3 baseCenter, float size)
    {
        AddHouse(baseCenter + new Vector3(0.35f, 0, 0) * size, new Vector3(1.7f, 1.1f, 0.95f) * size, 0, House.Slate);
        AddBox(baseCenter + new Vector3(-0.85f, 0, 0) * size, new Vector3(0.72f, 2.1f, 0.72f) * size, 0, House.StoneColor);
        AddSpire(baseCenter + new Vector3(-0.85f, 2.1f, 0) * size, 0.68f * size, 1.3f * size, House.Slate.RoofColor);
    }

    /// <summary>Adds a vertical rectangle on a wall.</summary>
    public void AddPanel(Vector3 baseCenter, float width, float height, Vector3 outwards, Vector3 tint)
    {
        var (side, up) = (Vector3.Cross(outwards, Vector3.UnitY) * width / 2, new Vector3(0, height, 0));
        AddQuad(new Vertex(baseCenter - side, tint), new Vertex(baseCenter + side, tint), new Vertex(baseCenter - side + up, tint),
            new Vertex(baseCenter + side + up, tint));
    }

    /// <summary>Adds a pointed roof.</summary>
    public void AddSpire(Vector3 baseCenter, float radius, float height, Vector3 tint)
    {
        const int sides = 8;
        for (var row = 0; row < RoofTileRowCount; row++)
        {
            for (var i = 0; i < sides; i++)
                AddQuad(At(i, row, 1.1f), At(i + 1, row, 1.1f), At(i, row + 1, 0.76f), At(i + 1, row + 1, 0.76f));
        }

        Vertex At(int side, int row, float light)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * side / sides);
            var up = (float)row / RoofTileRowCount;
            return new Vertex(baseCenter + new Vector3(cos * radius * (1 - up), height * up, sin * radius * (1 - up)), tint * light);
        }
    }

    /// <summary>Adds posts, a beam below each floor, windows between the posts, and a door.</summary>
    private void AddFacade(Vector3 baseCenter, float width, float height, Vector3 outwards, Vector3 beamColor)
    {
        const float beam = 0.05f;
        var (fields, floors) = (Math.Max(2, (int)(width / 0.34f)), Math.Max(2, (int)(height / 0.42f)));
        var (along, up) = (Vector3.Cross(Vector3.UnitY, outwards) * (width - beam) / fields, new Vector3(0, height / floors, 0));
        for (var i = 0; i <= fields; i++)
            AddPanel(baseCenter + along * (i - fields / 2f), beam, height, outwards, beamColor);

        for (var floor = 0; floor < floors; floor++)
        {
            if (floor > 0)
                AddPanel(baseCenter + up * floor, width, beam, outwards, beamColor);
            for (var i = 0; i < fields; i++)
            {
                var position = baseCenter + along * (i + 0.5f - fields / 2f) + up * floor;
                if (floor == 0 && i == fields / 2)
                    AddPanel(position, 0.17f, up.Y * 0.85f, outwards, s_woodColor);
                else
                    AddPanel(position + up * 0.36f, 0.13f, up.Y * 0.42f, outwards, s_glassColor);
            }
        }
    }

    /// <summary>Adds both sides of a tiled roof.</summary>
    private void AddRoofTiles(float height, Vector3 size, Vector3 tint)
    {
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // The eaves keep their color under snow.
            AddPanel(new Vector3(0, height - 0.08f, side * size.Z / 2), size.X, 0.08f, new Vector3(0, 0, side), tint * 0.85f);
            for (var row = 0; row < RoofTileRowCount; row++)
                AddQuad(At(side, row, 1.08f), At(-side, row, 1.08f), At(side, row + 1, 0.78f), At(-side, row + 1, 0.78f));

            Vertex At(int end, int row, float light)
            {
                var up = (float)row / RoofTileRowCount;
                return new Vertex(new Vector3(end * size.X / 2, height + up * size.Y, side * (1 - up) * size.Z / 2), tint * light);
            }
        }
    }

    /// <summary>Adds the triangular wall below the end of a roof.</summary>
    private void AddGable(Vector3 baseCenter, Vector3 roofSize, Vector3 wallColor, Vector3 beamColor)
    {
        var outwards = new Vector3(MathF.Sign(baseCenter.X), 0, 0);
        var (side, up) = (new Vector3(0, 0, roofSize.Z * 0.48f), new Vector3(0, roofSize.Y * 0.96f, 0));
        Add(baseCenter - side, baseCenter + side, baseCenter + up, outwards, wallColor);
        AddPanel(baseCenter + outwards * DetailOffset, roofSize.Z * 0.9f, 0.05f, outwards, beamColor);
        AddPanel(baseCenter + outwards * DetailOffset + up * 0.25f, 0.12f, roofSize.Y * 0.3f, outwards, s_glassColor);
    }

    /// <summary>
    /// Adds a rectangle whose triangles share their vertices, in the order lower left, lower right, upper left, upper right.
    /// </summary>
    private void AddQuad(Vertex lowerLeft, Vertex lowerRight, Vertex upperLeft, Vertex upperRight)
    {
        var surface = CreateSurfaceId();
        (lowerLeft, lowerRight) = (lowerLeft with { SurfaceId = surface }, lowerRight with { SurfaceId = surface });
        (upperLeft, upperRight) = (upperLeft with { SurfaceId = surface }, upperRight with { SurfaceId = surface });
        Add(lowerLeft, upperLeft, lowerRight);
        Add(lowerRight, upperLeft, upperRight);
    }
}
