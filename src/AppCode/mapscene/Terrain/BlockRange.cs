namespace GameEngine.SceneNS;

/// <summary>A rectangle of blocks. The end row and column are inclusive.</summary>
internal readonly record struct BlockRange(int StartRow, int StartCol, int EndRow, int EndCol)
{
    public const int SideCount = 4;

    public static readonly BlockRange None = new(-1, -1, -1, -1);

    public bool IsNone => StartRow < 0;

    /// <summary>Converts the range to cells, with an exclusive end row and column.</summary>
    public (int StartRow, int StartCol, int EndRow, int EndCol) ToCells()
    {
        const int size = GridSceneDefine.obj_update_rc;
        return (StartRow * size, StartCol * size, EndRow * size + size, EndCol * size + size);
    }

    public bool Contains(int row, int col) => StartRow <= row && row <= EndRow && StartCol <= col && col <= EndCol;

    /// <summary>The intersection of two ranges, or <see cref="None"/> if it is empty.</summary>
    public BlockRange Intersect(BlockRange other)
    {
        var both = new BlockRange(
            Math.Max(StartRow, other.StartRow), Math.Max(StartCol, other.StartCol),
            Math.Min(EndRow, other.EndRow), Math.Min(EndCol, other.EndCol));
        return IsNone || other.IsNone || both.StartRow > both.EndRow || both.StartCol > both.EndCol ? None : both;
    }

    /// <summary>Returns the blocks of this range on one side of an inner range. Corner blocks belong to two sides.</summary>
    /// <param name="inner">If this is <see cref="None"/>, side 0 returns the whole range.</param>
    /// <param name="side">0 for the rows before the inner range, 1 for the rows after it, 2 and 3 for the columns.</param>
    public BlockRange GetBlocksBeside(BlockRange inner, int side) => side switch
    {
        0 when inner.IsNone => this,
        _ when inner.IsNone => None,
        0 => this with { EndRow = inner.StartRow - 1 },
        1 => this with { StartRow = inner.EndRow + 1 },
        2 => this with { EndCol = inner.StartCol - 1 },
        _ => this with { StartCol = inner.EndCol + 1 },
    };
}
