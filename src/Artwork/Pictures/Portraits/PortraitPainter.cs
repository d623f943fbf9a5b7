using SkiaSharp;

namespace Artwork;

/// <summary>Renders a person by ray marching.</summary>
/// <remarks>x points to the right, y up, and z towards the camera.</remarks>
internal sealed class PortraitPainter(Portrait person)
{
    /// <summary>The number of samples per pixel and axis, for smooth edges.</summary>
    private const int Supersampling = 2;

    // The visible part of the person's space, for a portrait with head and shoulders.
    private const float ViewTop = 1.33f;
    private const float ViewHeight = 2.68f;
    private const float NearZ = 1.6f;
    private const float FarZ = -1.4f;

    /// <summary>Materials with a higher shine reflect the landscape.</summary>
    private const float MinReflectiveShine = 0.45f;

    private static readonly Vector3 s_sunDirection = Vector3.Normalize(new(0.7f, 0.55f, 0.6f));
    private static readonly Vector3 s_sunlight = new(0.95f, 0.8f, 0.56f);
    private static readonly Vector3 s_skylight = new(0.37f, 0.49f, 0.52f);

    private readonly PortraitShape[] _parts =
    [
        new Head(person), new Hair(person), new Beard(person), new Clothes(person), new Headgear(person), new PlateArmor(person),
        new Cloak(person),
    ];
    private readonly Noise _dentNoise = new(13);
    private readonly float _turnAngle = person.Turn * MathF.PI / 180;

    public SKBitmap Paint(int width, int height)
    {
        var painting = new InkPainting(width * Supersampling, height * Supersampling);
        using var background = PaintBackground(painting.Width, painting.Height);
        Parallel.For(0, painting.Height, row =>
        {
            for (var column = 0; column < painting.Width; column++)
            {
                var x = ((column + 0.5f) / painting.Width - 0.5f) * ViewHeight * person.View * width / height;
                var y = ViewTop + 0.3f * (person.View - 1) - (row + 0.5f) / painting.Height * ViewHeight * person.View;
                var z = MarchRay(x, y);
                if (z > FarZ)
                    painting.SetPixel(column, row, ShadePoint(new(x, y, z)), NearZ + 1 - z);
                else
                    painting.SetPixel(column, row, ColorMath.ToVector(background.GetPixel(column, row)), 20);
            }
        });
        painting.ApplyBrushStrokes(Math.Max(2, painting.Height / 256));
        painting.DrawOutlines(new(0.07f, 0.07f, 0.09f));
        return painting.ToBitmap();
    }

    /// <summary>The sun is hidden behind the head, so only its glow is visible.</summary>
    private SKBitmap PaintBackground(int width, int height) => new Landscape
    {
        Width = width,
        Height = height,
        Seed = person.Seed,
        SunX = 0.16f,
        SunY = 0.36f,
        Zenith = new(0x58, 0x6C, 0x72),
        Sky = new(0xB8, 0xB0, 0x90),
        Meadow = new(0x84, 0x8C, 0x64),
        HasBanner = false,
    }.ToBitmap();

    /// <summary>
    /// Returns the z coordinate where a ray from the camera hits the person. It is below <see cref="FarZ"/> if the ray misses.
    /// </summary>
    private float MarchRay(float x, float y)
    {
        var z = NearZ;
        for (var step = 0; step < 70 && z > FarZ; step++)
        {
            var distance = GetDistance(new(x, y, z));
            if (distance < 0.003f)
                return z;
            z -= distance * 0.8f;
        }

        return z;
    }

    private Vector3 ShadePoint(Vector3 point)
    {
        var normal = GetNormal(point);
        var ambient = GetAmbientOcclusion(point, normal);
        var sun = Math.Max(0, 0.15f + 0.85f * Vector3.Dot(normal, s_sunDirection))
            * float.Lerp(0.22f, 1, GetSunVisibility(point + normal * 0.03f));
        var light = s_skylight * (0.85f + 0.35f * normal.Y) * ambient + s_sunlight * sun * 1.12f;

        // The bright sky behind the person adds light to the edges.
        var edge = MathF.Pow(1 - Math.Max(0, normal.Z), 3) * Interpolation.SmoothStep(-0.2f, 0.6f, normal.Y + MathF.Abs(normal.X) * 0.4f) * ambient;
        var specular = MathF.Pow(Math.Max(0, Vector3.Dot(normal, Vector3.Normalize(s_sunDirection + Vector3.UnitZ))), 24) * Math.Min(1, sun * 2);

        var bodyPoint = ToBodySpace(point);
        var part = _parts.MinBy(part => part.GetDistance(bodyPoint))!;
        var color = part.GetColor(bodyPoint);
        if (part.Shine > MinReflectiveShine)
            light = Vector3.Lerp(light, GetLandscapeReflection(point, normal) * (0.4f + 0.6f * ambient) * (0.5f + 0.5f * sun), 0.6f);
        return color * light + s_sunlight * (0.3f * edge + part.Shine * specular);
    }

    /// <summary>Polished metal reflects the dark land below a bright sky.</summary>
    private Vector3 GetLandscapeReflection(Vector3 point, Vector3 normal)
    {
        var up = Vector3.Reflect(-Vector3.UnitZ, normal).Y + 0.12f * _dentNoise.SampleFractal(point.X * 4, point.Y * 4, 3);
        var sky = Vector3.Lerp(new(1.75f, 1.6f, 1.3f), new(0.75f, 0.95f, 1.1f), Interpolation.SmoothStep(0, 0.8f, up));
        return Vector3.Lerp(new(0.3f, 0.27f, 0.22f), sky, Interpolation.SmoothStep(-0.14f, 0.05f, up));
    }

    /// <summary>From 0 in the shadow to 1 in the sun, with soft edges.</summary>
    private float GetSunVisibility(Vector3 point)
    {
        var (light, traveled) = (1f, 0.04f);
        for (var step = 0; step < 18 && traveled < 2 && light > 0; step++)
        {
            var distance = GetDistance(point + s_sunDirection * traveled);
            light = Math.Min(light, 5 * distance / traveled);
            traveled += Math.Clamp(distance, 0.04f, 0.25f);
        }

        return Interpolation.SmoothStep(0, 1, light);
    }

    /// <summary>Ambient occlusion: the visible part of the sky, which is small in folds.</summary>
    private float GetAmbientOcclusion(Vector3 point, Vector3 normal)
    {
        var ambient = 0f;
        for (var distance = 0.1f; distance < 0.35f; distance += 0.1f)
            ambient += GetDistance(point + normal * distance) / distance / 3;
        return Math.Clamp(1.1f * ambient - 0.1f, 0.15f, 1);
    }

    private Vector3 GetNormal(Vector3 point)
    {
        const float step = 0.006f;
        var here = GetDistance(point);
        return Vector3.Normalize(new Vector3(
            GetDistance(point + Vector3.UnitX * step) - here,
            GetDistance(point + Vector3.UnitY * step) - here,
            GetDistance(point + Vector3.UnitZ * step) - here));
    }

    private float GetDistance(Vector3 point)
    {
        var bodyPoint = ToBodySpace(point);
        var nearest = float.MaxValue;
        foreach (var part in _parts)
            nearest = Math.Min(nearest, part.GetDistance(bodyPoint));
        return nearest;
    }

    /// <summary>
    /// Converts a point to the space of the body parts. The head is rotated around the neck, and the shoulders slightly to the other side.
    /// </summary>
    private Vector3 ToBodySpace(Vector3 point)
    {
        var (sine, cosine) = MathF.SinCos(_turnAngle * float.Lerp(-0.4f, 1, Interpolation.SmoothStep(-1.4f, -0.7f, point.Y)));
        return new((point.X * cosine - point.Z * sine) / person.Breadth, point.Y, point.X * sine + point.Z * cosine);
    }
}
