namespace Platform;

/// <summary>Converts floating-point numbers to integers, with the same results on every CPU.</summary>
public static class DeterministicMath
{
    /// <summary>Removes the fraction. Returns <see cref="int.MinValue"/> for NaN, infinities and values out of range.</summary>
    public static int Truncate(double value) => value is > -2147483649.0 and < 2147483648.0 ? (int)value : int.MinValue;
}
