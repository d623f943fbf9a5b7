namespace GameEngine.SceneNS;

/// <summary>A rectangle of blocks. The last row and column are part of it.</summary>
internal readonly record struct BlockRange(int FirstRow, int FirstCol, int LastRow, int LastCol)
{
    public const int SideCount = 4;

    public static readonly BlockRange None = new(-1, -1, -1, -1);

    public bool IsNone => FirstRow < 0;

    /// <summary>Converts the range to cells, with an exclusive end row and column.</summary>
    public (int StartRow, int StartCol, int EndRow, int EndCol) ToCells()
    {
        const int size = GridSceneDefine.obj_update_rc;
        return (FirstRow * size, FirstCol * size, LastRow * size + size, LastCol * size + size);
    }

    public bool Contains(int row, int col) => FirstRow <= row && row <= LastRow && FirstCol <= col && col <= LastCol;

    /// <summary>The intersection of two ranges, or <see cref="None"/> if it is empty.</summary>
    public BlockRange Intersect(BlockRange other)
    {
        var overlap = new BlockRange(
            Math.Max(FirstRow, other.FirstRow), Math.Max(FirstCol, other.FirstCol),
            Math.Min(LastRow, other.LastRow), Math.Min(LastCol, other.LastCol));
        return IsNone || other.IsNone || overlap.FirstRow > overlap.LastRow || overlap.FirstCol > overlap.LastCol ? None : overlap;
    }

    /// <summary>Returns the blocks of this range on one side of an inner range. Corner blocks belong to two sides.</summary>
    /// <param name="inner">If this is <see cref="None"/>, side 0 returns the whole range.</param>
    /// <param name="side">0 for the rows before the inner range, 1 for the rows after it, 2 and 3 for the columns.</param>
    public BlockRange GetBlocksBeside(BlockRange inner, int side) => side switch
    {
        0 when inner.IsNone => this,
        _ when inner.IsNone => None,
        0 => this with { LastRow = inner.FirstRow - 1 },
        1 => this with { FirstRow = inner.LastRow + 1 },
        2 => this with { LastCol = inner.FirstCol - 1 },
        _ => this with { FirstCol = inner.LastCol + 1 },
    };
}
