using System.Globalization;

/// <summary>A point on the ground. Its y is the world's z.</summary>
public readonly record struct Point2D(double x, double y)
{
    /// <summary>Whether this is the origin, which stands for no point.</summary>
    public bool IsNull() => x == 0 && y == 0;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:N4}, {y:N4})");
}
