/*
 * Builds a small yard from parts that share one parent, and combines them into a static batch. The
 * ground's lightmap is not loaded but computed: BakeLightmap sends rays from each texel toward the
 * sun, and IsInSun tests them against a simple shape of the houses. A sun must therefore exist
 * before Build runs. The houses on screen and their shadows both use s_housePositions, so they
 * stay aligned.
 */
namespace Bench.Showcase;

/// <summary>A yard with houses in a static batch, a lightmap, a label and a line.</summary>
internal static class YardExhibit
{
    private const int LightmapSize = 160;

    private static readonly Vector2 s_size = new(6.5f, 4.5f);
    private static readonly Vector3[] s_housePositions = [new(-1.9f, 0, 0.9f), new(0.1f, 0, 1.1f), new(2, 0, 0.5f), new(-0.9f, 0, -0.9f)];

    public static void Build()
    {
        var yard = new SceneObject("yard");
        AddGround(yard.Transform);
        var house = CreateHouse();
        // One material for each submesh of the house: first the walls, then the roof.
        Material[] materials = [CreateMaterial(new Color(0.93f, 0.87f, 0.74f)), CreateMaterial(new Color(0.72f, 0.3f, 0.2f))];
        foreach (var position in s_housePositions)
        {
            var renderer = Add<MeshRenderer>(yard.Transform, position);
            (renderer.Mesh, renderer.SharedMaterials) = (house, materials);
        }

        var name = Add<WorldText>(yard.Transform, new Vector3(0, 2.3f, 1));
        (name.Content, name.FontSize, name.Anchor) = ("Vorhal", 5, TextAlignment.MiddleCenter);
        name.Transform.EulerAngles = new Vector3(25, 0, 0);
        var line = Add<LineRenderer>(yard.Transform, Vector3.Zero);
        line.SetPoints([new(-5.6f, 0.05f, 0.2f), new(-4.6f, 0.05f, -1), new(-3, 0.05f, -1.4f), new(-1.9f, 0.05f, -0.4f)]);
        (line.UsesWorldSpace, line.StartWidth, line.EndWidth, line.SharedMaterial) = (false, 0.25f, 0.12f, new Material(Shader.Find("Line")));
        (line.StartColor, line.EndColor) = (new Color(1, 0.85f, 0.3f, 0.2f), new Color(1, 0.85f, 0.3f));

        (yard.Transform.Position, yard.Transform.LocalScale) = (new Vector3(3.6f, 0, -4.6f), new Vector3(0.7f));
        // Comes last, when the yard has all its parts and its final position and scale.
        StaticBatching.Combine(yard);
    }

    private static void AddGround(Transform yard)
    {
        var half = s_size / 2;
        var mesh = new Mesh { Name = "yard" };
        // Lies slightly above the meadow, which is at a height of 0, so that the two do not
        // flicker through each other.
        mesh.SetVertices([new(-half.X, 0.02f, -half.Y), new(-half.X, 0.02f, half.Y), new(half.X, 0.02f, half.Y), new(half.X, 0.02f, -half.Y)]);
        // The corner at -x and -z gets (0, 0), and u follows x while v follows z. BakeLightmap
        // relies on the same layout.
        mesh.SetUvs(1, [Vector2.Zero, Vector2.UnitY, Vector2.One, Vector2.UnitX]);
        mesh.SetTriangles([0, 1, 2, 0, 2, 3]);
        mesh.ComputeNormals();
        Engine.Current.Graphics.Environment.Lightmaps = [BakeLightmap()];
        var ground = Add<MeshRenderer>(yard, Vector3.Zero);
        (ground.Mesh, ground.SharedMaterial, ground.LightmapIndex) = (mesh, CreateMaterial(new Color(0.85f, 0.78f, 0.62f)), 0);
    }

    /// <summary>Computes a lightmap with soft shadows behind the houses.</summary>
    private static Texture2D BakeLightmap()
    {
        // Light travels along the sun's forward axis, so the way to the sun is the opposite. The
        // shadows are computed in the yard's own space, which fits since the yard is moved and
        // scaled evenly but not rotated.
        var toSun = -Engine.Current.Graphics.Suns[^1].Transform.Forward;
        var random = new Random(1);
        var lightmap = new Texture2D(LightmapSize, LightmapSize, TextureFormat.Rgb24);
        for (var i = 0; i < LightmapSize * LightmapSize; i++)
        {
            // The position on the ground below the center of the texel. Texel 0 is at about
            // (-3.23, -2.24), just inside the corner at (-3.25, -2.25).
            var position = (new Vector2(i % LightmapSize, i / LightmapSize) + new Vector2(0.5f)) / LightmapSize * s_size - s_size / 2;
            var litRays = 0;
            for (var ray = 0; ray < 64; ray++)
            {
                // Shifts each ray by up to 0.125 per axis, as if the sun were a wide area. Near
                // the edge of a shadow only some of the 64 rays are blocked, which makes the edge
                // soft.
                var jitter = new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) - new Vector3(0.5f);
                litRays += IsInSun(new Vector3(position.X, 0, position.Y), toSun + jitter * 0.25f) ? 1 : 0;
            }

            lightmap.Pixels[i] = Color.Lerp(new Color(0.42f, 0.45f, 0.55f), new Color(0.74f, 0.72f, 0.68f), litRays / 64f);
        }

        return lightmap;
    }

    /// <summary>
    /// Walks along the ray in small steps and looks for a house at each point. The first step is
    /// just above the ground, and at a distance of 3 a ray to the meadow's sun is already higher
    /// than the roofs.
    /// </summary>
    private static bool IsInSun(Vector3 position, Vector3 toSun)
    {
        for (var distance = 0.02f; distance < 3; distance += 0.08f)
        {
            var point = position + toSun * distance;
            foreach (var house in s_housePositions)
            {
                var offset = Vector3.Abs(point - house);
                // Approximates a house: 0.6 to each side up to a height of 0.9, then narrowing to
                // a point at 1.5. At a height of 1.2, the half width is 0.3. The overhang of the
                // roof is left out.
                if (offset.Y < 1.5f && Math.Max(offset.X, offset.Z) < Math.Min(0.6f, 1.5f - offset.Y))
                    return false;
            }
        }

        return true;
    }

    /// <summary>A box, and a pyramid roof as the second submesh.</summary>
    private static Mesh CreateHouse()
    {
        var vertices = new List<Vector3>();
        // Turns one wall by quarter turns to get all four. They share no vertices, so the corners
        // stay sharp.
        for (var side = 0; side < 4; side++)
        {
            var rotation = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            foreach (var vertex in new Vector3[] { new(-0.6f, 0, -0.6f), new(-0.6f, 0.9f, -0.6f), new(0.6f, 0.9f, -0.6f), new(0.6f, 0, -0.6f) })
                vertices.Add(Vector3.Transform(vertex, rotation));
        }

        for (var side = 0; side < 4; side++)
        {
            var rotation = Matrix4x4.CreateRotationY(side * MathF.PI / 2);
            // The roof juts out by 0.1 and begins 0.05 below the top of the walls, so no gap is
            // visible between them.
            foreach (var vertex in new Vector3[] { new(-0.7f, 0.85f, -0.7f), new(0, 1.5f, 0), new(0.7f, 0.85f, -0.7f) })
                vertices.Add(Vector3.Transform(vertex, rotation));
        }

        var mesh = new Mesh { Name = "house" };
        mesh.SetVertices([.. vertices]);
        // The walls take the first 16 vertices, with two triangles for each four. The 12 roof
        // vertices follow and already are in triangle order, so their indices just count from 16
        // to 27.
        mesh.SetSubmeshes(
            [.. Enumerable.Range(0, 4).SelectMany(static side => new[] { 0, 1, 2, 0, 2, 3 }.Select(vertex => side * 4 + vertex))],
            [.. Enumerable.Range(16, 12)]);
        mesh.ComputeNormals();
        return mesh;
    }

    private static Material CreateMaterial(Color color)
    {
        var material = new Material(Shader.Find("Lit"));
        material.SetColor("_Color", color);
        return material;
    }

    private static T Add<T>(Transform parent, Vector3 position) where T : Component, new()
    {
        var sceneObject = new SceneObject("yard part");
        sceneObject.Transform.SetParent(parent);
        // Set after the parent, so that the position counts from the yard.
        sceneObject.Transform.LocalPosition = position;
        return sceneObject.AddComponent<T>();
    }
}
