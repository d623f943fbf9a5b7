namespace Platform;

/// <summary>A convex piece of ground; its sides go clockwise seen from above.</summary>
internal struct WayPiece
{
    public int FirstSide;
    public int SideCount;

    /// <summary>One bit for its kind of ground.</summary>
    public int AreaBit;

    /// <summary>-1 for none.</summary>
    public int FirstGap;
}
