/*
 * Renders a small 3D scene in software and shrinks it to the size of the image. Draw first casts a
 * ray through each pixel to paint the ground, then fills the decals and the triangles of the mesh,
 * and finally adds brush strokes and ink lines. PaintGround goes from pixels to the world and
 * FillTriangle from the world to pixels, so both must use the same camera vectors and scale. They
 * also share GetInkDepth, which decides what hides what.
 */
using SkiaSharp;

namespace Artwork;

/// <summary>A close-up of one of the player's buildings, as it looks on the map, in front of a wood.</summary>
internal sealed class YardView : Drawing
{
    /// <summary>The number of samples per pixel and axis, for smooth edges.</summary>
    private const int Supersampling = 3;

    /// <summary>The tilt of the camera in radians, and its distance in image widths.</summary>
    private const float CameraTilt = 0.3f;
    private const float CameraDistance = 1.3f;

    /// <summary>In world units.</summary>
    private const float GroundTextureSize = 22;

    /// <summary>
    /// Points towards the sun, which stands to the left, above and on the camera's side of the
    /// scene.
    /// </summary>
    private static readonly Vector3 s_sunDirection = Vector3.Normalize(new Vector3(-0.62f, 1, -0.5f));
    private static readonly Vector3 s_sunlight = new(1.35f, 1.1f, 0.78f);
    private static readonly Vector3 s_skylight = new(0.3f, 0.36f, 0.44f);
    private static readonly Vector3 s_hazeColor = new(0.86f, 0.86f, 0.72f);
    private static readonly Vector3 s_inkColor = new(0.12f, 0.1f, 0.08f);

    /// <summary>
    /// Its seed is fixed, so Seed changes nothing but the wood.
    /// </summary>
    private readonly Noise _noise = new(5);

    /// <summary>The name of the building's yard. Null shows the city itself.</summary>
    public string? Yard { get; set; }

    /// <summary>Each seed gives a different wood.</summary>
    public int Seed { get; set; }

    /// <summary>The width of the view in world units, measured at the center.</summary>
    public float ViewWidth { get; set; } = 12;

    protected override bool IsOpaque => true;

    private static Vector3 Forward => new(0, -MathF.Sin(CameraTilt), MathF.Cos(CameraTilt));

    /// <summary>
    /// At right angles to Forward and of length 1. The X axis serves as the camera's right.
    /// </summary>
    private static Vector3 Up => new(0, MathF.Cos(CameraTilt), MathF.Sin(CameraTilt));

    /// <summary>
    /// Steps back from a point slightly above the origin. For a width of 12 that point is 0.84 high
    /// and the camera 15.6 away from it, at about (0, 5.45, -14.9).
    /// </summary>
    private Vector3 CameraPosition => new Vector3(0, ViewWidth * 0.07f, 0) - Forward * ViewWidth * CameraDistance;

    protected override void Draw(SKCanvas canvas)
    {
        var painting = new InkPainting(Width * Supersampling, Height * Supersampling);
        PaintGround(painting);
        var scene = CreateScene();
        // Decals ignore depth, so they must be painted before the mesh or they would cover it.
        // Their colors are used without light or haze.
        foreach (var face in scene.Decals.Chunk(3))
            FillTriangle(painting, face, Array.ConvertAll(face, static vertex => vertex.Color), isDecal: true);
        PaintMesh(painting, scene.Vertices);
        painting.ApplyBrushStrokes(2);
        painting.DrawOutlines(s_inkColor);

        using var bitmap = painting.ToBitmap();
        using var image = SKImage.FromBitmap(bitmap);
        canvas.DrawImage(image, SKRect.Create(Width, Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
    }

    private MeshBuilder CreateScene()
    {
        var scene = Yard == null ? new Cities { Season = Season.Summer }.BuildMesh(3) : Artwork.Yard.Get(Yard).BuildMesh(Season.Summer);
        var trees = new Trees { Season = Season.Summer };
        // The trees get their own builder, so the shadow is added for them alone before they join
        // the scene.
        var wood = new MeshBuilder(Seed);
        for (var i = 0; i < 34; i++)
        {
            // Places the trees beyond the origin as seen from the camera: for a width of 12, z
            // runs from about 5 to 10. Position and size come from one random sequence, so another
            // call in between would change the wood.
            var position = new Vector3(wood.Random(-0.9f, 0.9f), 0, wood.Random(0.42f, 0.85f)) * ViewWidth;
            wood.Add(trees.BuildDeciduousTree(i), position, i, ViewWidth * wood.Random(0.055f, 0.08f));
        }

        wood.AddShadow();
        scene.Add(wood, Vector3.Zero);
        return scene;
    }

    private void PaintGround(InkPainting painting)
    {
        using var meadow = GroundPainter.Paint(Ground.Meadow, Season.Summer, isSecondTexture: false, 512);
        var pixels = meadow.Bitmap.Pixels;
        // Flat ground has the same normal everywhere, so one value serves all pixels.
        var light = GetLight(Vector3.UnitY);
        Parallel.For(0, painting.Height, y =>
        {
            for (var x = 0; x < painting.Width; x++)
            {
                // The part along Forward is exactly 1, and the offsets are divided by the same
                // scale that FillTriangle multiplies by.
                var ray = Forward
                    + ((x - painting.Width / 2f) * Vector3.UnitX + (painting.Height / 2f - y) * Up) / (painting.Width * CameraDistance);
                // Follows the ray down to y = 0. This needs rays that point downwards, which holds
                // while the image's height is below about 0.8 of its width (2 * 1.3 * tan 0.3).
                var point = CameraPosition - ray * (CameraPosition.Y / ray.Y);
                var (u, v) = (point.X / GroundTextureSize, point.Z / GroundTextureSize);
                // Subtracting the floor repeats the texture for negative coordinates too: -0.25
                // becomes 0.75 and so row 383. The factor 511 keeps the index inside the 512
                // pixels.
                var color = pixels[(int)((v - MathF.Floor(v)) * 511) * 512 + (int)((u - MathF.Floor(u)) * 511)];
                painting.SetPixel(x, y, ApplyLight(ColorMath.ToVector(color), light, point), GetInkDepth(point));
            }
        });
    }

    /// <summary>Paints a mesh. The triangles of a smooth surface share their normals.</summary>
    private void PaintMesh(InkPainting painting, IReadOnlyList<MeshBuilder.Vertex> vertices)
    {
        var normals = new Dictionary<MeshBuilder.Vertex, Vector3>();
        var faces = vertices.Chunk(3).Select(static face =>
            (Vertices: face, Normal: Vector3.Cross(face[1].Position - face[0].Position, face[2].Position - face[0].Position))).ToList();
        foreach (var (face, normal) in faces)
        {
            // The cross products are not normalized, so larger triangles count for more in the
            // sum. Triangles with surface 0 are left out and keep their own flat normal. All sums
            // must be complete before the second loop paints anything.
            foreach (var vertex in face.Where(static vertex => vertex.SurfaceId != 0))
                normals[vertex] = normals.GetValueOrDefault(vertex) + normal;
        }

        foreach (var (face, normal) in faces)
        {
            var colors = Array.ConvertAll(face, vertex =>
                ApplyLight(vertex.Color, GetLight(Vector3.Normalize(normals.GetValueOrDefault(vertex, normal))), vertex.Position));
            FillTriangle(painting, face, colors, isDecal: false);
        }
    }

    /// <summary>
    /// Skylight falls from full strength on upward faces to half on downward ones. The added 0.15
    /// lets sunlight reach slightly past the edge of the shade, until the dot product is about
    /// -0.18.
    /// </summary>
    private static Vector3 GetLight(Vector3 normal) =>
        s_skylight * (0.75f + 0.25f * normal.Y) + s_sunlight * Math.Max(Vector3.Dot(normal, s_sunDirection) * 0.85f + 0.15f, 0);

    /// <summary>Applies the light, and haze for distant objects.</summary>
    private Vector3 ApplyLight(Vector3 tint, Vector3 light, Vector3 position) =>
        Vector3.Lerp(tint * Vector3.SquareRoot(light), s_hazeColor, 0.45f * Interpolation.SmoothStep(0.25f, 1.2f, position.Z / ViewWidth));

    /// <summary>
    /// The depth for ink lines. It increases exponentially, so lines also appear between objects that are close to each other.
    /// </summary>
    private float GetInkDepth(Vector3 position) =>
        6 * MathF.Exp(2.4f * (Vector3.Dot(position - CameraPosition, Forward) / ViewWidth - CameraDistance));

    /// <param name="isDecal">Whether the triangle is a decal on the ground. Decals are painted before everything else.</param>
    private void FillTriangle(InkPainting painting, MeshBuilder.Vertex[] face, Vector3[] colors, bool isDecal)
    {
        var points = Array.ConvertAll(face, vertex =>
        {
            var ray = vertex.Position - CameraPosition;
            // Pixels per world unit at this distance. At the camera's distance from its target it
            // equals the painting's width divided by ViewWidth. Vertices must lie in front of the
            // camera, as nothing is clipped here.
            var size = painting.Width * CameraDistance / Vector3.Dot(ray, Forward);
            // Z holds the ink depth instead of a distance: 6 at the target and about 66 one view
            // width further away.
            return new Vector3(painting.Width / 2f + ray.X * size, painting.Height / 2f - Vector3.Dot(ray, Up) * size,
                GetInkDepth(vertex.Position));
        });
        var (a, b, c) = (points[0], points[1], points[2]);
        // Twice the signed area in pixels. Its sign cancels out in the divisions below, so
        // triangles of either winding are painted, and the check keeps slivers from dividing by
        // almost zero.
        var area = Cross(b - a, c - a);
        if (MathF.Abs(area) < 0.001f)
            return;

        var (low, high) = (Vector3.Min(a, Vector3.Min(b, c)), Vector3.Max(a, Vector3.Max(b, c)));
        for (var y = Math.Max(0, (int)low.Y); y <= Math.Min(painting.Height - 1, high.Y); y++)
        {
            for (var x = Math.Max(0, (int)low.X); x <= Math.Min(painting.Width - 1, high.X); x++)
            {
                var point = new Vector3(x + 0.5f, y + 0.5f, 0);
                // The weights of the corners at the pixel's center. For corners (0, 0), (10, 0)
                // and (0, 10), pixel (2, 3) gives 0.25 and 0.35, which leaves 0.4 for the first.
                var (second, third) = (Cross(point - a, c - a) / area, Cross(b - a, point - a) / area);
                var first = 1 - second - third;
                var depth = first * a.Z + second * b.Z + third * c.Z;
                var (background, backgroundDepth) = painting.GetPixel(x, y);
                if (first < 0 || second < 0 || third < 0 || (!isDecal && depth > backgroundDepth))
                    continue;

                var color = first * colors[0] + second * colors[1] + third * colors[2];
                // The pattern is measured in pixels of the enlarged painting, so it is equally
                // fine on near and distant triangles.
                if (face[0].Sway > 0)
                    color *= 1 + 0.3f * _noise.SampleFractal(x / 14f, y / 14f, 2);
                var transparency = first * face[0].Transparency + second * face[1].Transparency + third * face[2].Transparency;
                // A transparency of 1 leaves the background as it is. Decals keep the ground's
                // depth, while other triangles store their own even where they are transparent, so
                // what lies behind those must be painted earlier.
                painting.SetPixel(x, y, Vector3.Lerp(color, background, transparency), isDecal ? backgroundDepth : depth);
            }
        }
    }

    private static float Cross(Vector3 first, Vector3 second) => first.X * second.Y - first.Y * second.X;
}
