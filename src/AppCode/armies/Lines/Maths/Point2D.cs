using System.Globalization;

/// <summary>A place on the ground, of which y is the world's z.</summary>
public readonly record struct Point2D(double x, double y)
{
    /// <summary>Whether it stands for no place, as the origin does.</summary>
    public bool IsNull() => x == 0 && y == 0;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"({x:N4}, {y:N4})");
}
