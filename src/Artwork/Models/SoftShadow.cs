using SkiaSharp;

namespace Artwork;

/// <summary>The shadow of an object on flat ground: a mesh whose vertices are darker the less light reaches them.</summary>
/// <remarks>The map's sun is on the left. Directly below objects, some of the sky's light is missing as well.</remarks>
internal static class SoftShadow
{
    private const float PixelsPerUnit = 6;
    private const float Margin = 1.5f;
    private const float HeightAboveGround = 0.03f;
    private const float SunlightFraction = 0.5f;

    /// <summary>The offset of an object's shadow on the ground, per unit of its height.</summary>
    public static readonly Vector2 OffsetPerHeight = new(0.62f, 0.24f);

    public static readonly Vector3 Color = new(0.04f, 0.06f, 0.15f);

    /// <param name="surfaceId">The id of an unused surface.</param>
    /// <param name="step">World units between two vertices.</param>
    /// <param name="minHeight">The minimum height of triangles that block the sun.</param>
    public static List<MeshBuilder.Vertex> Create(
        IReadOnlyList<MeshBuilder.Vertex> vertices, int surfaceId, float step = 0.9f, float skylightFraction = 0.3f, float minHeight = 0)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var vertex in vertices)
        {
            var position = GetGroundPosition(vertex);
            low = Vector2.Min(low, Vector2.Min(position, position + OffsetPerHeight * vertex.Position.Y));
            high = Vector2.Max(high, Vector2.Max(position, position + OffsetPerHeight * vertex.Position.Y));
        }

        (low, high) = (low - new Vector2(Margin), high + new Vector2(Margin));
        var casters = vertices.Chunk(3).Where(face => face.Max(static vertex => vertex.Position.Y) >= minHeight);
        var sun = DrawSilhouette([.. casters.SelectMany(static face => face)], low, high, OffsetPerHeight, 0.35f * step);
        var sky = DrawSilhouette(vertices, low, high, Vector2.Zero, 0.9f);
        var shadow = new List<MeshBuilder.Vertex>();
        var (columns, rows) = ((int)((high.X - low.X) / step), (int)((high.Y - low.Y) / step));
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var (a, b, c, d) = (At(column, row), At(column + 1, row), At(column, row + 1), At(column + 1, row + 1));
                if (Math.Min(Math.Min(a.Transparency, b.Transparency), Math.Min(c.Transparency, d.Transparency)) > 0.97f)
                    continue;

                // Split the square along the edge of the shadow.
                if (MathF.Abs(a.Transparency - d.Transparency) > MathF.Abs(b.Transparency - c.Transparency))
                    (a, b, c, d) = (b, d, a, c);
                shadow.AddRange([a, d, b, a, c, d]);
            }
        }

        return shadow;

        MeshBuilder.Vertex At(int column, int row)
        {
            var position = low + new Vector2(column, row) * step;
            var light = (1 - SunlightFraction * sun.Sample(position - low)) * (1 - skylightFraction * sky.Sample(position - low));
            return new MeshBuilder.Vertex(
                new Vector3(position.X, HeightAboveGround, position.Y), Color, 0, MathF.Round(light, 2), surfaceId);
        }
    }

    /// <summary>Draws the silhouette of an object on the ground, blurred.</summary>
    private static ShadowMask DrawSilhouette(
        IReadOnlyList<MeshBuilder.Vertex> vertices, Vector2 min, Vector2 max, Vector2 offsetPerHeight, float blurRadius)
    {
        var size = (max - min) * PixelsPerUnit;
        using var sharp = new SKBitmap(new SKImageInfo((int)size.X + 1, (int)size.Y + 1, SKColorType.Alpha8));
        using (var canvas = new SKCanvas(sharp))
        {
            using var paint = new SKPaint { Color = SKColors.White };
            if (vertices.Count > 0)
                canvas.DrawVertices(SKVertexMode.Triangles, [.. vertices.Select(Pixel)], null, paint);
        }

        using var soft = new SKBitmap(sharp.Info);
        using (var canvas = new SKCanvas(soft))
        {
            canvas.Clear(SKColors.Transparent);
            using var filter = SKImageFilter.CreateBlur(blurRadius * PixelsPerUnit, blurRadius * PixelsPerUnit);
            using var paint = new SKPaint { ImageFilter = filter };
            canvas.DrawBitmap(sharp, 0, 0, SKSamplingOptions.Default, paint);
        }

        return new ShadowMask(soft.GetPixelSpan().ToArray(), soft.Width, soft.Height, soft.RowBytes);

        SKPoint Pixel(MeshBuilder.Vertex vertex)
        {
            var position = (GetGroundPosition(vertex) + offsetPerHeight * vertex.Position.Y - min) * PixelsPerUnit;
            return new SKPoint(position.X, position.Y);
        }
    }

    private static Vector2 GetGroundPosition(MeshBuilder.Vertex vertex) => new(vertex.Position.X, vertex.Position.Z);

    private sealed record ShadowMask(byte[] Values, int Width, int Height, int RowLength)
    {
        /// <summary>Returns the value at a position, from 0 to 1.</summary>
        public float Sample(Vector2 position)
        {
            var x = Math.Clamp((int)(position.X * PixelsPerUnit), 0, Width - 1);
            var y = Math.Clamp((int)(position.Y * PixelsPerUnit), 0, Height - 1);
            return Values[y * RowLength + x] / 255f;
        }
    }
}
