using static Artwork.Shape;

namespace Artwork;

/// <summary>The hair of the head.</summary>
internal sealed class Hair(Portrait person) : BodyPart
{
    private readonly Noise _noise = new(7);
    private readonly Vector3 _color = Tint.Of(person.HairColor);

    public override float ShineAt(Vector3 point) => 0.16f;

    public override float DistanceTo(Vector3 point)
    {
        var half = point with { X = MathF.Abs(point.X) };
        return person.Hair switch
        {
            Portrait.Hairs.None => float.MaxValue,
            Portrait.Hairs.Short => Short(half) - 0.06f * Strand(point),
            Portrait.Hairs.Curls => Curls(half) - 0.05f * Curl(point),
            Portrait.Hairs.Parted => Parted(half, 0.5f) - 0.02f * Strand(point),
            Portrait.Hairs.Long => Math.Min(Parted(half, 0.5f), Fall(half)) - 0.03f * Strand(point),
            Portrait.Hairs.Plait => Math.Min(Math.Min(Parted(half, 0.12f), Loose(half)), Plait(point)) - 0.02f * Strand(point),
            Portrait.Hairs.Bun => Math.Min(Math.Min(Parted(half, 0.05f), Loose(half)), Egg(half, new(0, 1.16f, -0.35f), new(0.36f, 0.3f, 0.36f))) - 0.02f * Strand(point),
            _ => throw new InvalidOperationException(),
        };
    }

    public override Vector3 ColorAt(Vector3 point) =>
        _color * (1 + 0.45f * (person.Hair == Portrait.Hairs.Curls ? 0.6f * Curl(point) : Strand(point)));

    /// <summary>Brushed back from the forehead, and cut above the ears.</summary>
    private float Short(Vector3 half)
    {
        var hair = Blend(Egg(half, new(0, 0.32f, -0.18f), new(0.745f, 0.82f, 0.88f)), Egg(half, new(0.06f, 0.9f, 0.25f), new(0.46f, 0.24f, 0.4f)), 0.25f);
        hair = Carve(hair, Egg(half, new(0, -0.22f, 0.95f), new(0.66f, 0.9f, 0.9f)) + 0.05f * Strand(half), 0.05f);
        return Carve(hair, half.Y + 0.08f - 0.6f * half.Z, 0.06f);
    }

    private static float Curls(Vector3 half)
    {
        var hair = Egg(half, new(0, 0.4f, -0.2f), new(0.88f, 0.88f, 0.92f));
        hair = Carve(hair, Egg(half, new(0, -0.25f, 0.95f), new(0.66f, 0.95f, 0.9f)), 0.05f);
        return Carve(hair, half.Y + 0.1f - 0.6f * half.Z, 0.06f);
    }

    /// <summary>Parted in the middle and drawn to both sides.</summary>
    private static float Parted(Vector3 half, float low)
    {
        var hair = Egg(half, new(0.05f, 0.31f, -0.17f), new(0.73f, 0.84f, 0.9f));
        hair = Carve(hair, Egg(half, new(0, -0.3f, 0.9f), new(0.65f, 1.06f, 0.85f)), 0.05f);
        return Carve(hair, half.Y + low - 0.8f * half.Z, 0.08f);
    }

    /// <summary>A thin lock before each ear.</summary>
    private static float Loose(Vector3 half) =>
        Blend(Rod(half, new(0.5f, 0.5f, 0.42f), new(0.67f, 0, 0.25f), 0.05f, 0.05f), Rod(half, new(0.67f, 0, 0.25f), new(0.6f, -0.45f, 0.3f), 0.05f, 0.02f), 0.05f);

    /// <summary>Hair that falls beside the face over the shoulders.</summary>
    private static float Fall(Vector3 half)
    {
        var lock1 = Blend(Rod(half, new(0.6f, 0.4f, -0.05f), new(0.74f, -0.45f, 0), 0.2f, 0.22f), Rod(half, new(0.74f, -0.45f, 0), new(0.66f, -1.7f, 0.3f), 0.22f, 0.2f), 0.1f);
        return Blend(lock1, Egg(half, new(0, -0.5f, -0.5f), new(0.85f, 1.3f, 0.4f)), 0.2f);
    }

    /// <summary>A plait that lies over one shoulder.</summary>
    private static float Plait(Vector3 point)
    {
        var plait = float.MaxValue;
        for (var i = 0; i < 8; i++)
            plait = Math.Min(plait, Egg(point, new(-0.7f + 0.035f * i + (i % 2) * 0.08f, -0.3f - 0.2f * i, -0.1f + 0.1f * i), new(0.19f - 0.008f * i, 0.16f, 0.17f)));
        return plait;
    }

    /// <summary>Lines that run around the face, or away from it when the hair is short.</summary>
    private float Strand(Vector3 point)
    {
        var (around, away) = (MathF.Atan2(point.X, point.Y + 0.2f), new Vector2(point.X, 0.75f * (point.Y + 0.2f)).Length() - 0.5f * point.Z);
        if (point.Y < -0.2f)
            (around, away) = (point.Y * 0.6f, MathF.Abs(point.X) - 0.5f * point.Z + 0.2f * MathF.Sin(point.Y * 5));
        return person.Hair == Portrait.Hairs.Short ? _noise.Rough(around * 8, away * 1.6f, 3) : _noise.Rough(away * 9, around * 1.3f, 3);
    }

    private float Curl(Vector3 point) => MathF.Sin(point.X * 17 + 2 * point.Z) * MathF.Sin(point.Y * 17 + point.X * 3) * MathF.Cos(point.Z * 15);
}
