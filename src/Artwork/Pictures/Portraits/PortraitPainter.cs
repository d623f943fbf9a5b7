namespace Artwork;

/// <summary>Looks at a figure point by point, and lights what it meets.</summary>
internal sealed class PortraitPainter(Portrait person)
{
    /// <summary>Points are painted this much finer and then blended, for smooth edges.</summary>
    private const int Fine = 2;

    private const float Top = 1.36f;
    private const float Span = 2.85f;
    private const float Near = 1.6f;
    private const float Far = -1.4f;

    private static readonly Vector3 s_sun = Vector3.Normalize(new(0.7f, 0.55f, 0.6f));

    private readonly BodyPart[] _parts = [new Head(person), new Hair(person), new Beard(person), new Clothes(person), new Headgear(person)];
    private readonly Noise _noise = new(person.Seed);
    private readonly Vector3 _sky = Tint.Of(person.Sky);
    private readonly Vector3 _glow = Tint.Of(person.Glow);
    private readonly float _turn = person.Turn * MathF.PI / 180;

    public InkPicture Paint(int width, int height)
    {
        var picture = new BrushPicture(width * Fine, height * Fine);
        Parallel.For(0, picture.Height, row =>
        {
            for (var column = 0; column < picture.Width; column++)
            {
                var x = ((column + 0.5f) / picture.Width - 0.5f) * Span * width / height;
                var y = Top - (row + 0.5f) / picture.Height * Span;
                var z = Meet(x, y);
                if (z > Far)
                    picture.Set(column, row, Light(new(x, y, z)), Near + 1 - z);
                else
                    {
                    var (color, distance) = PaintLand(x, y);
                    picture.Set(column, row, color, distance);
                }
            }
        });
        return picture.ToInk();
    }

    private float Meet(float x, float y)
    {
        var z = Near;
        for (var step = 0; step < 70 && z > Far; step++)
        {
            var distance = DistanceTo(new(x, y, z));
            if (distance < 0.003f)
                return z;
            z -= distance * 0.8f;
        }

        return z;
    }

    private Vector3 Light(Vector3 point)
    {
        var inner = ToFigure(point);
        var part = _parts[0];
        var nearest = float.MaxValue;
        foreach (var other in _parts)
        {
            var distance = other.DistanceTo(inner);
            if (distance < nearest)
                (nearest, part) = (distance, other);
        }

        var normal = NormalAt(point);
        var sun = Math.Max(0, 0.15f + 0.85f * Vector3.Dot(normal, s_sun)) * float.Lerp(0.22f, 1, Shadow(point + normal * 0.03f));
        var open = Openness(point, normal);
        var color = part.ColorAt(inner);
        var light = _sky * (0.7f + 0.35f * normal.Y) * open + _glow * sun * 1.08f;

        // The low sun behind the figure draws its edges.
        var rim = MathF.Pow(1 - Math.Max(0, normal.Z), 3) * Tint.Step(-0.2f, 0.6f, normal.Y + MathF.Abs(normal.X) * 0.4f);
        var half = Vector3.Normalize(s_sun + Vector3.UnitZ);
        var shine = part.ShineAt(inner) * MathF.Pow(Math.Max(0, Vector3.Dot(normal, half)), 24) * Math.Min(1, sun * 2);
        return color * light + _glow * (0.3f * rim * open + shine);
    }

    private float Shadow(Vector3 point)
    {
        var (light, way) = (1f, 0.04f);
        for (var step = 0; step < 18 && way < 2; step++)
        {
            var distance = DistanceTo(point + s_sun * way);
            light = Math.Min(light, 5 * distance / way);
            if (light <= 0)
                return 0;
            way += Math.Clamp(distance, 0.04f, 0.25f);
        }

        return light * light * (3 - 2 * light);
    }

    /// <summary>How much of the sky a point sees: little in folds.</summary>
    private float Openness(Vector3 point, Vector3 normal)
    {
        var closed = 0f;
        for (var step = 1; step <= 3; step++)
            closed += (step * 0.1f - DistanceTo(point + normal * (step * 0.1f))) / (step * 0.1f) / 3;
        return Math.Clamp(1 - 1.1f * closed, 0.15f, 1);
    }

    private Vector3 NormalAt(Vector3 point)
    {
        const float E = 0.006f;
        Vector3 a = new(1, -1, -1), b = new(-1, -1, 1), c = new(-1, 1, -1), d = new(1, 1, 1);
        return Vector3.Normalize(a * DistanceTo(point + a * E) + b * DistanceTo(point + b * E) + c * DistanceTo(point + c * E) + d * DistanceTo(point + d * E));
    }

    private float DistanceTo(Vector3 point)
    {
        var inner = ToFigure(point);
        var nearest = float.MaxValue;
        foreach (var part in _parts)
            nearest = Math.Min(nearest, part.DistanceTo(inner));
        return nearest;
    }

    /// <summary>The neck turns: the face looks farther aside than the shoulders.</summary>
    private Vector3 ToFigure(Vector3 point)
    {
        var (sine, cosine) = MathF.SinCos(_turn * float.Lerp(-0.4f, 1, Tint.Step(-1.4f, -0.7f, point.Y)));
        return new(point.X * cosine - point.Z * sine, point.Y, point.X * sine + point.Z * cosine);
    }

    /// <summary>A glowing sky over mountains with mist between them; with the distance.</summary>
    private (Vector3 Color, float Distance) PaintLand(float x, float y)
    {
        var sun = new Vector2(x - 0.8f, y - 0.3f).Length();
        var haze = Vector3.Lerp(_sky * 0.8f, _glow, Math.Min(1, MathF.Exp(-sun * sun * 0.7f) + 0.35f * Tint.Step(1.3f, 0, y)));
        var (color, distance) = (haze * (1 + 0.1f * _noise.Rough(x * 1.2f, y * 4, 4)), 100f);
        for (var ridge = 0; ridge < 3; ridge++)
        {
            var crest = 0.3f - ridge * 0.5f + (0.75f - ridge * 0.15f) * _noise.Crests(x * 0.55f + ridge * 7.3f, ridge, 6);
            if (y > crest)
                continue;

            var slope = _noise.Rough(x * 5 + y * 3, y * 2 + ridge, 4);
            color = Vector3.Lerp(haze, _sky * (0.34f + 0.1f * slope), 0.4f + 0.24f * ridge);
            color = Vector3.Lerp(color, haze, 0.5f * Tint.Step(0.1f, 0.8f, crest - y) * (1 - 0.4f * ridge));
            distance = 22 - 6 * ridge;
        }

        return (color, distance);
    }
}
