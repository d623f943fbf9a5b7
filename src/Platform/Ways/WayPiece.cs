namespace Platform;

/// <summary>A convex polygon. Its sides are in clockwise order, as seen from above.</summary>
internal struct WayPiece
{
    public int FirstSide;
    public int SideCount;

    /// <summary>The area type, as one bit of a mask.</summary>
    public int AreaBit;

    /// <summary>Index of the first portal, or -1.</summary>
    public int FirstGap;
}
