/*
 * Appends simple solids to the builder's vertex list: rough balls for stones and foliage, cones,
 * needle layers, blades, boxes and roofs. Stones, cones, boxes and roofs pass an outward direction
 * to Add, which swaps two corners if a triangle faces the wrong way. Foliage passes finished
 * vertices, so its corner order alone decides which side is visible. Variation comes from the
 * builder's one seeded generator, so an extra, missing or reordered draw changes every random
 * value after it.
 */
namespace Artwork;

internal sealed partial class MeshBuilder
{
    private static readonly Vector3[] s_icosahedronVertices = CreateIcosahedronVertices();
    /// <summary>
    /// Twenty triangles as indices into s_icosahedronVertices, wound to face outwards. AddLeaves
    /// relies on this winding because it passes no outward direction.
    /// </summary>
    private static readonly int[] s_icosahedronIndices =
    [
        0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
        3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
    ];

    /// <summary>Adds an uneven stone, which is lighter at the top.</summary>
    /// <param name="roughness">From 0 (smooth) to 1.</param>
    public void AddStone(Vector3 center, Vector3 radii, Vector3 tint, float roughness = 0.25f)
    {
        var vertices = CreateRoughBall(center, radii, roughness);
        for (var i = 0; i < s_icosahedronIndices.Length; i += 3)
        {
            var (a, b, c) =
                (vertices[s_icosahedronIndices[i]], vertices[s_icosahedronIndices[i + 1]], vertices[s_icosahedronIndices[i + 2]]);
            // The ball surrounds its center, so the direction from there to the middle of a
            // triangle points out of the stone.
            var outwards = (a + b + c) / 3 - center;
            // The factor runs from about 0.72 for faces that point down (0.86 - 0.24 * 0.6) to 1.1
            // at the top, plus or minus 0.05. Each face draws its own variation, which sets the
            // facets apart.
            Add(a, b, c, outwards, tint * (0.86f + 0.24f * Math.Clamp(outwards.Y / radii.Y, -0.6f, 1) + Random(-0.05f, 0.05f)));
        }
    }

    /// <summary>Adds round foliage, which is dark at the bottom and light at the top.</summary>
    public void AddLeaves(Vector3 center, Vector3 radii, Vector3 tint, float sway, float roughness = 0.18f)
    {
        // One id for the whole ball lets ToObj merge equal vertices. VertexAt must therefore
        // return the same value each time it gets the same index, so it must not draw random
        // numbers.
        var surface = CreateSurfaceId();
        var vertices = CreateRoughBall(center, radii, roughness);
        for (var i = 0; i < s_icosahedronIndices.Length; i += 3)
            Add(VertexAt(s_icosahedronIndices[i]), VertexAt(s_icosahedronIndices[i + 1]), VertexAt(s_icosahedronIndices[i + 2]));

        Vertex VertexAt(int index)
        {
            // Roughness can push a corner beyond radii.Y, hence the clamp. The tint factor then
            // stays between 0.5 and 1.1.
            var up = Math.Clamp((vertices[index].Y - center.Y) / radii.Y, -1, 1);
            return new Vertex(vertices[index], BlendSnow(tint * (0.8f + 0.3f * up), up), sway, 0, surface);
        }
    }

    /// <summary>Adds a cone or a truncated cone.</summary>
    /// <param name="omitTop">For cones whose top is covered by something else.</param>
    public void AddCone(Vector3 baseCenter, float radius, float topRadius, float height, int sides, Vector3 tint, bool omitTop = false)
    {
        var angle = Random(0, 6);
        var low = new Vector3[sides];
        var high = new Vector3[sides];
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = MathF.SinCos(angle + MathF.Tau * i / sides);
            low[i] = baseCenter + new Vector3(cos * radius, 0, sin * radius);
            high[i] = baseCenter + new Vector3(cos * topRadius, height, sin * topRadius);
        }

        for (var i = 0; i < sides; i++)
        {
            var next = (i + 1) % sides;
            // Only the sign of its dot product with the normal matters. The upward share helps
            // with very flat cones, whose sides face almost straight up.
            var outwards = (low[i] + low[next]) / 2 - baseCenter + new Vector3(0, radius * 0.2f, 0);
            var side = tint * (1 + Random(-0.06f, 0.06f));
            Add(low[i], high[i], low[next], outwards, side);
            // With a top radius of 0 all upper points coincide, so the second triangle of a side
            // and the top would have no area.
            if (topRadius > 0)
                Add(high[i], high[next], low[next], outwards, side);
            if (topRadius > 0 && !omitTop)
                Add(high[i], high[next], baseCenter + new Vector3(0, height, 0), Vector3.UnitY, tint * 1.08f);
        }
    }

    /// <summary>Adds a layer of a fir tree: a cone with a jagged lower edge.</summary>
    public void AddNeedles(Vector3 baseCenter, float radius, float height, Vector3 tint, float sway)
    {
        const int sides = 7;
        var surface = CreateSurfaceId();
        var angle = Random(0, 6);
        // Each tip is drawn once and kept, as two neighboring triangles share it. Drawing it again
        // would tear the edge open.
        Span<Vertex> edge = new Vertex[sides];
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = MathF.SinCos(angle + MathF.Tau * i / sides);
            var length = radius * Random(0.82f, 1.12f);
            var tip = baseCenter + new Vector3(cos * length, Random(-0.16f, 0.1f) * height, sin * length);
            edge[i] = new Vertex(tip, BlendSnow(tint * 0.82f, 0.5f), sway, 0, surface);
        }

        // BlendSnow gets fixed heights here, so the top whitens before the edge. With SnowOnLeaves
        // at 0.5 the blend runs from 0.5 to 1.1: the edge at 0.5 keeps its tint, and the top at
        // 0.75 turns partly white.
        var top = new Vertex(baseCenter + new Vector3(0, height, 0), BlendSnow(tint * 1.25f, 0.75f), sway, 0, surface);
        // The next tip comes before the current one so that the triangle faces up and outwards.
        for (var i = 0; i < sides; i++)
            Add(top, edge[(i + 1) % sides], edge[i]);
    }

    /// <summary>Adds a pointed twig or blade, which is visible from both sides.</summary>
    public void AddBlade(Vector3 baseCenter, Vector3 tipOffset, float width, Vector3 tint, Vector3 tipTint, float sway)
    {
        // Horizontal and at right angles to the tip's direction: an offset of (3, 1, 4) and a
        // width of 0.2 give (0.08, 0, -0.06). The offset needs a horizontal part, since
        // normalizing a zero vector gives NaN.
        var side = Vector3.Normalize(new Vector3(tipOffset.Z, 0, -tipOffset.X)) * (width / 2);
        var (a, b, c) = (new Vertex(baseCenter - side, tint, sway), new Vertex(baseCenter + side, tint, sway),
            new Vertex(baseCenter + tipOffset, tipTint, sway));
        Add(a, b, c);
        Add(a, c, b);
    }

    /// <param name="size">Width, height and depth.</param>
    public void AddBox(Vector3 baseCenter, Vector3 size, float angle, Vector3 tint)
    {
        // Built around the origin so that the final Add can turn it about its own vertical axis
        // before moving it. Nothing here draws from the outer builder's generator.
        var box = new MeshBuilder(0);
        var (x, z) = (size.X / 2, size.Z / 2);
        ReadOnlySpan<Vector3> low = [new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z)];
        var up = new Vector3(0, size.Y, 0);
        for (var i = 0; i < 4; i++)
        {
            var (a, b) = (low[i], low[(i + 1) % 4]);
            // The sum of two neighboring corners points to the middle of their side: (-x, 0, -z) +
            // (-x, 0, z) is (-2x, 0, 0). There is no bottom face.
            box.Add(a, a + up, b, a + b, tint);
            box.Add(a + up, b + up, b, a + b, tint);
        }

        box.Add(low[0] + up, low[1] + up, low[2] + up, up, tint);
        box.Add(low[0] + up, low[2] + up, low[3] + up, up, tint);
        Add(box, baseCenter, angle);
    }

    /// <summary>Adds a roof with its ridge along the x axis.</summary>
    /// <param name="gableColor">The color of the walls at both ends. Null uses the color of the roof.</param>
    public void AddRoof(Vector3 baseCenter, Vector3 size, float angle, Vector3 tint, Vector3? gableColor = null)
    {
        var roof = new MeshBuilder(0);
        var (x, z) = (size.X / 2, size.Z / 2);
        var (left, right) = (new Vector3(-x, size.Y, 0), new Vector3(x, size.Y, 0));
        foreach (var side in (ReadOnlySpan<float>)[-z, z])
        {
            // Leans up and towards this side's eaves, as the slope does.
            var outwards = new Vector3(0, 1, side);
            roof.Add(new Vector3(-x, 0, side), left, new Vector3(x, 0, side), outwards, tint);
            roof.Add(left, right, new Vector3(x, 0, side), outwards, tint);
        }

        roof.Add(new Vector3(-x, 0, -z), left, new Vector3(-x, 0, z), -Vector3.UnitX, gableColor ?? tint * 0.9f);
        roof.Add(new Vector3(x, 0, -z), right, new Vector3(x, 0, z), Vector3.UnitX, gableColor ?? tint * 0.9f);
        Add(roof, baseCenter, angle);
    }

    /// <param name="relativeHeight">1 at the top, where most snow lies.</param>
    private Vector3 BlendSnow(Vector3 tint, float relativeHeight) =>
        SnowOnLeaves == 0
            ? tint
            : Vector3.Lerp(tint, SnowColor,
                Interpolation.SmoothStep(1.1f - 1.2f * SnowOnLeaves, 1.5f - 0.8f * SnowOnLeaves, relativeHeight));

    private Vector3[] CreateRoughBall(Vector3 center, Vector3 radii, float roughness)
    {
        // The rotation is applied before the radii, so the ball's facets turn while its overall
        // proportions stay aligned with the axes.
        var rotation = Quaternion.CreateFromYawPitchRoll(Random(0, 6), Random(-0.4f, 0.4f), 0);
        // Moves each corner along its ray from the center, by up to 25 % at a roughness of 0.25.
        // Triangles share the moved corners, so no gaps open, and the order still matches the
        // index table.
        return Array.ConvertAll(s_icosahedronVertices,
            vertex => center + Vector3.Transform(vertex, rotation) * radii * (1 + Random(-roughness, roughness)));
    }

    private static Vector3[] CreateIcosahedronVertices()
    {
        const float t = 1.618f;
        Vector3[] vertices =
        [
            new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
            new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1),
        ];
        // Unit length makes the radii of a ball its actual extent from the center.
        return Array.ConvertAll(vertices, Vector3.Normalize);
    }
}
