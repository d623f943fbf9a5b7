namespace GameEngine.SceneNS;

/// <summary>
/// The cliffs to which the cliff on a square connects. They are three rows or columns away and shifted by one square. Each side is a bit: 1
/// for lower rows, 4 for higher rows, 2 for lower columns, 8 for higher columns. Anchors use the same bits.
/// </summary>
internal sealed class CliffConnections(GridSceneData map, int row, int col)
{
    /// <summary>The offset to the connected cliff on each side, in rows and columns.</summary>
    public static readonly (int Side, Vector2i Offset)[] Sides = [(1, new(-3, -1)), (2, new(-1, -3)), (4, new(3, 1)), (8, new(1, 3))];

    private readonly (int Side, int Anchor)[] _connectedCliffs =
    [
        .. from side in Sides
           let cliff = map.get_cliff_data(row + side.Offset.x, col + side.Offset.y)
           where cliff != null
           select (side.Side, cliff.archor_type),
    ];

    public int Count => _connectedCliffs.Length;

    /// <summary>A bit mask of the first two sides with a cliff. Further sides are ignored.</summary>
    public int SideMask => _connectedCliffs.Take(2).Sum(static cliff => cliff.Side);

    /// <summary>A bit mask of the two sides that the tile connects. With fewer than two cliffs, the tile is straight.</summary>
    public int Shape => SideMask switch
    {
        0 or 1 or 4 => 5,
        2 or 8 => 10,
        var mask => mask,
    };

    /// <summary>Whether the tile is flipped, which depends on the anchors of the connected cliffs.</summary>
    public bool IsFlipped => Shape switch
    {
        3 => !HasAnchor(2, 2) && !HasAnchor(1, 4),
        5 => HasAnchor(1, 4) || HasAnchor(4, 4),
        6 => HasAnchor(4, 2) || HasAnchor(2, 1),
        9 => HasAnchor(8, 8) || HasAnchor(1, 4),
        10 => !HasAnchor(2, 2) && !HasAnchor(8, 2),
        _ => HasAnchor(8, 2) || HasAnchor(4, 4),
    };

    /// <summary>Whether a tile with this shape and anchor doesn't line up with the connected cliffs.</summary>
    public bool IsMisaligned(int subType, int anchor) => subType switch
    {
        30 => HasAnchor(1, 1) || HasAnchor(2, 8),
        31 => HasAnchor(1, 4) || HasAnchor(2, 2),
        60 => HasAnchor(2, 2) || HasAnchor(4, 1),
        61 => HasAnchor(2, 8) || HasAnchor(4, 4),
        90 => HasAnchor(1, 4) || HasAnchor(8, 8),
        91 => HasAnchor(1, 1) || HasAnchor(8, 2),
        120 => HasAnchor(8, 2) || HasAnchor(4, 4),
        121 => HasAnchor(8, 8) || HasAnchor(4, 1),
        (>= 50 and < 60) or (>= 100 and < 110) => IsMisalignedAlong(1, 4, anchor) || IsMisalignedAlong(2, 8, anchor),
        _ => false,
    };

    /// <summary>Whether the anchor of the cliff on a side contains a bit. False if there is no cliff on this side.</summary>
    private bool HasAnchor(int side, int anchorBit) => _connectedCliffs.Any(cliff => cliff.Side == side && (cliff.Anchor & anchorBit) != 0);

    private bool IsMisalignedAlong(int side, int oppositeSide, int anchor)
    {
        var bit = (anchor & side) != 0 ? side : oppositeSide;
        var joined = _connectedCliffs.Where(cliff => cliff.Side == side || cliff.Side == oppositeSide);
        return joined.Any(cliff => (anchor & cliff.Anchor & bit) == 0);
    }
}
