namespace GameEngine.SceneNS;

/// <summary>Some rows and columns of blocks; the ends belong to them.</summary>
internal readonly record struct BlockRange(int StartRow, int StartCol, int EndRow, int EndCol)
{
    public const int Sides = 4;

    public static readonly BlockRange None = new(-1, -1, -1, -1);

    public bool IsNone => StartRow < 0;

    /// <summary>The same in cells, whose ends are exclusive.</summary>
    public (int StartRow, int StartCol, int EndRow, int EndCol) ToCells()
    {
        const int size = GridSceneDefine.obj_update_rc;
        return (StartRow * size, StartCol * size, EndRow * size + size, EndCol * size + size);
    }

    public bool Contains(int row, int col) => StartRow <= row && row <= EndRow && StartCol <= col && col <= EndCol;

    /// <summary>The rows and columns that both have; none when there are none.</summary>
    public BlockRange Overlap(BlockRange other)
    {
        var both = new BlockRange(
            Math.Max(StartRow, other.StartRow), Math.Max(StartCol, other.StartCol),
            Math.Min(EndRow, other.EndRow), Math.Min(EndCol, other.EndCol));
        return IsNone || other.IsNone || both.StartRow > both.EndRow || both.StartCol > both.EndCol ? None : both;
    }

    /// <summary>What lies beyond a part of this range on one of its sides. Corners belong to two of them.</summary>
    /// <param name="part">None leaves everything to the first side.</param>
    /// <param name="side">From 0 on: the rows before it and behind it, then the columns.</param>
    public BlockRange Beyond(BlockRange part, int side) => side switch
    {
        0 when part.IsNone => this,
        _ when part.IsNone => None,
        0 => this with { EndRow = part.StartRow - 1 },
        1 => this with { StartRow = part.EndRow + 1 },
        2 => this with { EndCol = part.StartCol - 1 },
        _ => this with { StartCol = part.EndCol + 1 },
    };
}
