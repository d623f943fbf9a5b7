namespace GameEngine.SceneNS;

/// <summary>Two integers. For a cell, x is the row and y the column.</summary>
public struct Vector2i(int x, int y) : IEquatable<Vector2i>
{
    public static readonly Vector2i zero;

    public int x = x;
    public int y = y;

    public static bool operator ==(Vector2i a, Vector2i b) => a.Equals(b);

    public static bool operator !=(Vector2i a, Vector2i b) => !a.Equals(b);

    public readonly bool Equals(Vector2i other) => x == other.x && y == other.y;

    public override readonly bool Equals(object? obj) => obj is Vector2i other && Equals(other);

    public override readonly int GetHashCode() => x * 49157 + y * 98317;

    public override readonly string ToString() => $"({x}, {y})";
}
