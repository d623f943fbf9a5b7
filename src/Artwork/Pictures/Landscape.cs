/*
 * Renders a valley by walking away from the camera for each pixel column, and shrinks the
 * oversized result onto the canvas. Draw first rebuilds the land, its height samples and the noise
 * from Seed, because the columns painted in parallel only read these shared fields. PaintColumn
 * fills each column upwards, with GetLandColor for visible land and GetSkyColor for the rows left
 * over. Outlines follow once all depths are known, since they compare neighboring columns.
 */
using SkiaSharp;

namespace Artwork;

/// <summary>
/// A painted view across a river valley to misty mountains. The center matters most, since wide and tall windows crop the rest.
/// </summary>
internal sealed class Landscape : Drawing
{
    /// <summary>The number of samples per pixel and axis, for smooth edges.</summary>
    private const int Supersampling = 2;

    /// <summary>
    /// A fraction of the image height. Land exactly as high as EyeHeight appears on this line at
    /// any distance, and lower land below it.
    /// </summary>
    private const float HorizonY = 0.47f;
    private const float EyeHeight = 1.15f;

    private RiverValley _land = new(1);
    /// <summary>
    /// Null until Draw creates it for the current Width, so the paint methods may only run after
    /// that.
    /// </summary>
    private ViewHeightField? _heightField;
    private Noise _noise;

    public uint Seed { get; set; } = 1;

    public SKColor Zenith { get; set; } = new(0x1B, 0x2B, 0x38);

    public SKColor Sky { get; set; } = new(0x6E, 0x8C, 0x92);

    public SKColor Glow { get; set; } = new(0xF2, 0xCB, 0x8E);

    public SKColor Forest { get; set; } = new(0x2A, 0x3B, 0x3B);

    public SKColor Meadow { get; set; } = new(0x9C, 0x8B, 0x68);

    public SKColor Rock { get; set; } = new(0x62, 0x66, 0x68);

    public SKColor Roof { get; set; } = new(0x8C, 0x3A, 0x2C);

    public SKColor Ink { get; set; } = new(0x10, 0x18, 0x20);

    /// <summary>From -0.5 (left) to 0.5.</summary>
    public float SunX { get; set; } = 0.03f;

    /// <summary>From 0 (top) to 1. The mountains start slightly above the center.</summary>
    public float SunY { get; set; } = 0.425f;

    public bool HasBanner { get; set; } = true;

    protected override bool IsOpaque => true;

    /// <summary>
    /// Image y grows downwards, so the subtraction turns it into an upward direction. The added
    /// 0.12 lifts the light above the painted sun: the defaults give (0.03, 0.165, 0.55) before
    /// normalizing.
    /// </summary>
    private Vector3 SunDirection => Vector3.Normalize(new Vector3(SunX, HorizonY - SunY + 0.12f, 0.55f));

    protected override void Draw(SKCanvas canvas)
    {
        _land = new RiverValley(Seed);
        _heightField = new ViewHeightField(_land, Width);
        _noise = new Noise(Seed * 31 + 5);
        var painting = new InkPainting(Width * Supersampling, Height * Supersampling);
        Parallel.For(0, painting.Width, column => PaintColumn(painting, column));
        painting.DrawOutlines(ColorMath.ToVector(Ink));

        using var bitmap = painting.ToBitmap();
        using var image = SKImage.FromBitmap(bitmap);
        canvas.DrawImage(image, SKRect.Create(Width, Height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Nearest));
        // Drawn straight onto the canvas after the painting, so the banner gets neither mist nor
        // ink lines.
        if (HasBanner)
            Banner.Draw(canvas, new SKPoint(Width * 0.672f, Height * 0.5f), Width * 0.11f, Roof, new SKColor(0xD9, 0xB7, 0x74));
    }

    /// <summary>Paints a column of pixels from near to far, without the land that is hidden behind nearer land.</summary>
    private void PaintColumn(InkPainting painting, int column)
    {
        var ray = (column + 0.5f) / Supersampling;
        var side = ray / Width - 0.5f;
        var bottom = painting.Height;
        for (var step = 1; step < ViewHeightField.StepCount && bottom > 0; step++)
        {
            // Perspective projection: the drop below eye level, divided by the distance. Ground at
            // height 0 and distance 5 gives 1.15 / 5 * 0.55 = 0.127, so it appears at 0.597 of the
            // image height.
            var rise = (EyeHeight - _heightField!.GetHeight(ray, step)) / ViewHeightField.GetDistance(step) * ViewHeightField.FocalLength;
            var top = Math.Max(0, (int)((HorizonY + rise) * painting.Height));
            for (var row = bottom - 1; row >= top; row--)
            {
                // Spreads the rows between the previous step and this one, so near land doesn't
                // show bands. With bottom 100 and top 96, rows 99 to 96 get step - 0.75 to step.
                var position = step - 1 + (bottom - row) / (float)(bottom - top);
                painting.SetPixel(
                    column, row, GetLandColor(ray, position, side, (row + 0.5f) / painting.Height), ViewHeightField.GetDistance(position));
            }

            // Land that projects below the rows already painted is hidden, and must not move the
            // limit down again.
            bottom = Math.Min(bottom, top);
        }

        // The maximum depth makes ridges stand out against the sky when DrawOutlines compares
        // depths.
        for (var row = bottom - 1; row >= 0; row--)
            painting.SetPixel(column, row, GetSkyColor(side, (row + 0.5f) / painting.Height), float.MaxValue);
    }

    private Vector3 GetSkyColor(float x, float y)
    {
        var haze = GetHazeColor(x, y);
        var cloud = _noise.SampleFractal(x * 3 + 5, y * 14, 5);
        haze = Vector3.Lerp(haze, ColorMath.ToVector(Glow) * 1.02f,
            0.28f * Interpolation.SmoothStep(0.05f, 0.5f, cloud) * Interpolation.SmoothStep(0.1f, 0.4f, y));
        // The edges are reversed, so the result is 1 inside the sun's disc and fades to 0 between
        // distances 0.035 and 0.0365.
        return Vector3.Lerp(haze, new Vector3(1, 0.95f, 0.82f), Interpolation.SmoothStep(0.0365f, 0.035f, GetSunDistance(x, y)));
    }

    /// <summary>The color of the sky without clouds and sun. It also tints distant land.</summary>
    private Vector3 GetHazeColor(float x, float y)
    {
        var color = Vector3.Lerp(ColorMath.ToVector(Zenith), ColorMath.ToVector(Sky), Interpolation.SmoothStep(0, 0.42f, y));
        var sun = GetSunDistance(x, y);
        // The glow around the sun and the one near the horizon can add up to 1.1, hence the limit.
        return Vector3.Lerp(color, ColorMath.ToVector(Glow),
            Math.Min(1, 0.7f * MathF.Exp(-sun * sun * 22) + 0.4f * Interpolation.SmoothStep(0.25f, 0.5f, y)));
    }

    private float GetSunDistance(float x, float y) => new Vector2(x - SunX, (y - SunY) * 1.1f).Length();

    private Vector3 GetLandColor(float ray, float step, float imageX, float imageY)
    {
        var z = ViewHeightField.GetDistance(step);
        // Reverses the projection, to get the sideways position in the land from the one in the
        // image.
        var x = imageX * z / ViewHeightField.FocalLength;
        var height = _heightField!.GetHeight(ray, step);
        var color = height <= 0 ? GetWaterColor(imageX, x, z, imageY) : GetGroundColor(ray, step, x, z, height, imageY);

        // Mist lies in the valleys, and gets denser with the distance.
        var drift = 1 + 1.3f * _noise.SampleFractal(x * 0.35f + 9, z * 0.5f, 4);
        // Drift can be negative, which would thin out the distance haze without the Max. The
        // valley part shrinks with height: at height 1 only 11% of it remains.
        var thickness = z * 0.03f + Math.Max(0, drift) * Interpolation.SmoothStep(3.5f, 12, z) * 0.9f * MathF.Exp(-height * 2.2f);
        return Vector3.Lerp(color, GetHazeColor(imageX * 0.9f, HorizonY - 0.03f) * 0.97f, 1 - MathF.Exp(-thickness));
    }

    private Vector3 GetGroundColor(float ray, float step, float x, float z, float height, float imageY)
    {
        var normal = _heightField!.GetNormal(ray, step);
        var steep = 1 - normal.Y;
        var color = Vector3.Lerp(ColorMath.ToVector(Meadow), ColorMath.ToVector(Forest), _heightField.GetForestDensity(ray, step));
        color *= 1 + 0.16f * _noise.SampleFractal(x * 6, z * 9, 4);
        color = Vector3.Lerp(color, ColorMath.ToVector(Rock),
            Interpolation.SmoothStep(0.25f, 0.5f, steep) * Interpolation.SmoothStep(0.3f, 1, height));
        // Snow comes after rock to cover it, but steep slopes stay bare. The noise makes the snow
        // line uneven.
        color = Vector3.Lerp(color, new Vector3(0.9f, 0.92f, 0.95f),
            Interpolation.SmoothStep(2.2f, 2.9f, height + _noise.Sample(x * 3, z * 3) * 0.3f)
                * Interpolation.SmoothStep(0.75f, 0.45f, steep));

        var (castle, roof) = _land.Castle.GetHeights(x, z);
        if (castle > 0)
        {
            // The projection solved for height. It uses the pixel's own row, so walls and roof can
            // differ within a single step of the height field.
            var pixelHeight = EyeHeight - (imageY - HorizonY) * z / ViewHeightField.FocalLength;
            color = pixelHeight - Castle.GroundHeight > roof ? ColorMath.ToVector(Roof) : new Vector3(0.72f, 0.66f, 0.56f);
        }

        var sun = Math.Max(0, Vector3.Dot(normal, SunDirection));
        return color * (ColorMath.ToVector(Sky) * (0.52f + 0.36f * normal.Y) + ColorMath.ToVector(Glow) * sun * 1.25f);
    }

    /// <summary>The reflection of the sky, with ripples that scatter the sunlight.</summary>
    private Vector3 GetWaterColor(float imageX, float x, float z, float imageY)
    {
        var ripple = _noise.SampleFractal(x * 26 / z, z * 26, 3);
        // Mirrors the row at the horizon: without ripples, row 0.6 shows the sky at 0.34.
        var mirrored = GetHazeColor(imageX + ripple * 0.01f, Math.Clamp(2 * HorizonY - imageY + ripple * 0.03f, 0, 0.5f));
        // Limits the glitter to a vertical streak below the sun, and there to the crests of the
        // ripples.
        var glitter = MathF.Exp(-MathF.Pow((imageX - SunX * 0.8f) * 9, 2)) * Interpolation.SmoothStep(0.1f, 0.6f, ripple);
        return mirrored * (0.92f + 0.15f * ripple) + ColorMath.ToVector(Glow) * 0.3f * glitter;
    }
}
