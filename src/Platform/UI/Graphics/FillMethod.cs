namespace Platform;

/// <summary>The way in which a filled image grows.</summary>
public enum FillMethod
{
    /// <summary>From the left.</summary>
    Horizontal,

    /// <summary>From the lower edge.</summary>
    Vertical,

    /// <summary>Like a clock's hand, from the top.</summary>
    Radial,
}
