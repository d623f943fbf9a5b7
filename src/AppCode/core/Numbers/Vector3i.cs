namespace GameEngine.SceneNS;

/// <summary>Three integers. For a cell, these are cube coordinates, whose sum is 0.</summary>
public struct Vector3i(int x, int y, int z) : IEquatable<Vector3i>
{
    public static readonly Vector3i zero;

    public int x = x;
    public int y = y;
    public int z = z;

    public static Vector3i operator +(Vector3i a, Vector3i b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static Vector3i operator -(Vector3i a, Vector3i b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    public static Vector3i operator *(Vector3i a, int factor) => new(a.x * factor, a.y * factor, a.z * factor);

    public static bool operator ==(Vector3i a, Vector3i b) => a.Equals(b);

    public static bool operator !=(Vector3i a, Vector3i b) => !a.Equals(b);

    public static long DistanceSquared(Vector3i a, Vector3i b)
    {
        var offset = b - a;
        return (long)offset.x * offset.x + (long)offset.y * offset.y + (long)offset.z * offset.z;
    }

    public readonly bool Equals(Vector3i other) => x == other.x && y == other.y && z == other.z;

    public override readonly bool Equals(object? obj) => obj is Vector3i other && Equals(other);

    public override readonly int GetHashCode() => x ^ (y << 2) ^ (z >> 2);

    public override readonly string ToString() => $"({x}, {y}, {z})";
}
