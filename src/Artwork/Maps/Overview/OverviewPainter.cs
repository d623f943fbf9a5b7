using SkiaSharp;

namespace Artwork.Maps;

/// <summary>Paints the texture of the overview map: the whole land from above with its roads, lit from the northwest.</summary>
internal sealed class OverviewPainter(OverviewLand land, Terrain terrain, GroundMap groundMap, RoadNetwork roads, uint seed)
{
    private const int Size = 2048;

    private static readonly Vector3 s_lightDirection = Vector3.Normalize(new Vector3(-0.6f, 0.75f, 0.5f));
    private static readonly Vector3 s_inkColor = new(0.2f, 0.18f, 0.15f);

    /// <summary>The color of mountains, and of mountains in deserts.</summary>
    private static readonly Vector3 s_rockColor = new(0.56f, 0.54f, 0.5f);
    private static readonly Vector3 s_desertRockColor = new(0.68f, 0.53f, 0.41f);

    /// <summary>
    /// Colors by <see cref="Ground"/>. Water has the color of sand for the beaches at its edge, and rock that of meadows, since scree is
    /// too small to be visible.
    /// </summary>
    private static readonly Vector3[] s_groundColors = [.. Enum.GetValues<Ground>().Select(static ground =>
    {
        var shown = ground switch { Ground.Water => Ground.Sand, Ground.Rock => Ground.Meadow, _ => ground };
        var colors = GroundColors.Get(shown, Season.Summer, isSecondTexture: false);
        return Vector3.Lerp(ColorMath.ToVector(colors.Middle), ColorMath.ToVector(colors.Light), 0.35f);
    })];

    private readonly Noise _noise = new(seed);

    public byte[] ToJpeg()
    {
        var pixels = new SKColor[Size * Size];
        Parallel.For(0, Size, row =>
        {
            for (var column = 0; column < Size; column++)
            {
                var position = new Vector2(column + 0.5f, Size - row - 0.5f) * terrain.Size / Size;
                pixels[row * Size + column] = ColorMath.ToColor(GetColor(position));
            }
        });
        using var bitmap = new SKBitmap(Size, Size) { Pixels = pixels };
        using (var canvas = new SKCanvas(bitmap))
            DrawRoads(canvas);
        return bitmap.Encode(SKEncodedImageFormat.Jpeg, 90).ToArray();
    }

    private Vector3 GetColor(Vector2 position)
    {
        var shore = GetSmoothShoreDistance(position);
        var isLand = Interpolation.SmoothStep(-0.35f, 0.35f, shore);
        var water = isLand < 1 ? GetWaterColor(position, -shore) : default;
        return isLand > 0 ? Vector3.Lerp(water, GetLandColor(position, shore), isLand) : water;
    }

    /// <summary>
    /// The distance from the shore, averaged over four nearby positions. Otherwise coasts would show the corners of the map squares.
    /// </summary>
    private float GetSmoothShoreDistance(Vector2 position)
    {
        const float distance = 0.85f;
        var sum = 0f;
        for (var corner = 0; corner < 4; corner++)
        {
            var offset = new Vector2(corner % 2 * 2 - 1, corner / 2 * 2 - 1) * distance;
            sum += land.GetDistanceToShore(Vector2.Clamp(position + offset, Vector2.Zero, new Vector2(terrain.Size)));
        }

        return sum / 4;
    }

    /// <summary>The color of water: light near the shore, with lines along it, and dark where it is deep.</summary>
    private Vector3 GetWaterColor(Vector2 position, float depth)
    {
        var color = Vector3.Lerp(new Vector3(0.5f, 0.72f, 0.7f), new Vector3(0.27f, 0.54f, 0.6f), Interpolation.SmoothStep(0, 9, depth));
        color = Vector3.Lerp(color, new Vector3(0.15f, 0.37f, 0.48f), Interpolation.SmoothStep(7, 42, depth));
        var swell = 0.4f * _noise.Sample(position.X / 7, position.Y / 7);
        for (var (line, strength) = (2.6f, 0.2f); line < 14; (line, strength) = (line * 1.75f, strength * 0.62f))
            color += new Vector3(strength * Interpolation.SmoothStep(0.8f, 0, MathF.Abs(depth - line + swell)));
        return color * (1 + 0.04f * _noise.SampleFractal(position.X / 30, position.Y / 12, 3) * Interpolation.SmoothStep(60, 30, depth));
    }

    private Vector3 GetLandColor(Vector2 position, float shoreDistance)
    {
        // The noise makes the borders between types of ground irregular.
        var sample = position + 1.1f
            * new Vector2(_noise.Sample(position.X * 0.7f, position.Y * 0.7f), _noise.Sample(position.X * 0.7f + 40, position.Y * 0.7f));
        sample = Vector2.Clamp(sample, Vector2.Zero, new Vector2(terrain.Size - 1.001f));
        var (x, y) = ((int)sample.X, (int)sample.Y);
        var color = Vector3.Lerp(
            Vector3.Lerp(GetGroundColor(x, y), GetGroundColor(x + 1, y), sample.X - x),
            Vector3.Lerp(GetGroundColor(x, y + 1), GetGroundColor(x + 1, y + 1), sample.X - x), sample.Y - y);
        color *= 1 + 0.12f * _noise.SampleFractal(position.X / 22, position.Y / 22, 3);
        if (groundMap.GetGround(x, y) == Ground.Woods)
            color *= 0.92f + 0.26f * GetTreetopHeight(position)
                + 0.3f * (GetTreetopHeight(position) - GetTreetopHeight(position + new Vector2(-0.5f, 0.5f)));

        var height = land.GetHeight(position);
        if (groundMap.GetGround(x, y) is not Ground.Snow and var ground)
        {
            var rock = Interpolation.SmoothStep(1, 1.9f, height + 0.5f * _noise.Sample(position.X * 0.4f, position.Y * 0.4f));
            color = Vector3.Lerp(color, ground == Ground.Sand ? s_desertRockColor : s_rockColor, rock);
        }

        color *= Math.Clamp(0.25f + 0.75f * GetBrightness(position, height), 0.42f, 1.5f);
        return Vector3.Lerp(color, s_inkColor, 0.5f * Interpolation.SmoothStep(1.1f, 0.2f, shoreDistance));
    }

    /// <summary>The height of the treetops, from which their light is calculated.</summary>
    private float GetTreetopHeight(Vector2 position) => _noise.Sample(position.X * 0.85f, position.Y * 0.85f);

    private Vector3 GetGroundColor(int x, int y) => s_groundColors[(int)groundMap.GetGround(x, y)];

    /// <summary>The brightness relative to flat ground.</summary>
    private float GetBrightness(Vector2 position, float height)
    {
        const float step = 1.5f;
        var east = (land.GetHeight(position + new Vector2(step, 0)) - height) * OverviewLand.Scale / step;
        var north = (land.GetHeight(position + new Vector2(0, step)) - height) * OverviewLand.Scale / step;
        return Vector3.Dot(Vector3.Normalize(new Vector3(-east, 1, -north)), s_lightDirection) / s_lightDirection.Y;
    }

    private void DrawRoads(SKCanvas canvas)
    {
        const float scale = Size;
        foreach (var (color, width) in (ReadOnlySpan<(SKColor, float)>)[(new(0x4A, 0x35, 0x22, 170), 4.4f), (new(0xE9, 0xD2, 0xA0), 2.2f)])
        {
            using var paint = new SKPaint
            {
                Color = color, StrokeWidth = width, IsStroke = true, IsAntialias = true, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
            };
            foreach (var (_, _, positions) in roads.Lines)
            {
                using var path = PolygonPath.Create(Array.ConvertAll(positions,
                    position => new SKPoint(position.X * scale / terrain.Size, Size - position.Y * scale / terrain.Size)), close: false);
                canvas.DrawPath(path, paint);
            }
        }
    }
}
