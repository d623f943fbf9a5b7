namespace Platform;

/// <summary>Whole numbers from floating ones, equal on every processor.</summary>
public static class Numbers
{
    /// <summary>Cuts the fraction off; what does not fit, infinities and no-number give the most negative integer.</summary>
    public static int Truncate(double value) => value is > -2147483649.0 and < 2147483648.0 ? (int)value : int.MinValue;
}
