/*
 * Checks which tile and level a cliff gets from its direction, the brush and the cliffs around it.
 * Place sets cliffs and then calls RefrashCliffChange, which leaves _cliff_change_list empty; the
 * tests read the results only after that. Connected cliffs are three squares apart in one
 * direction and one square in the other, as in s_sides.
 */
using GameEngine.SceneNS;

namespace AppCode.Tests.mapdata.Editing;

public sealed class CliffEditingTests : EditingTest
{
    private const int PlainBrush = 0;
    private const int AnchorBrush = 1;

    /// <summary>The squares whose cliffs connect to a cliff at (10, 10), by side.</summary>
    private static readonly Dictionary<int, Vector2i> s_sides = new()
        { [1] = new(7, 9), [2] = new(9, 7), [4] = new(13, 11), [8] = new(11, 13) };

    [Fact]
    public void CliffLine_HasTwoEnds()
    {
        Place(5, new(0, 0), new(3, 1), new(6, 2));
        Assert.Equal([50, 50, 50], _map.grid_cliff_dic.Values.Select(static cliff => cliff.sub_type));
        // The two ends of the line have levels of their own, 8 and 9, while the cliff between them
        // has 1 or 2.
        Assert.Equal((8, 9), (At(0, 0).level, At(6, 2).level));
        Assert.InRange(At(3, 1).level, 1, 2);
        Assert.Equal([new(0, 0), new(3, 1), new(6, 2)], ChangedCells);
        Assert.Empty(_map._cliff_change_list);

        ChangedCells.Clear();
        _map.RemoveCliff(new(3, 1));
        // The cliff at (0, 0) has lost its only neighbor, so it is no longer an end and its level
        // is 1 or 2.
        Assert.InRange(At(0, 0).level, 1, 2);
        Assert.Equal(2, _map.grid_rccliff_dic[0].Count);
        Assert.Equal([new(2, 1), new(2, 2), new(3, 1), new(3, 2), new(4, 1), new(4, 2)], ChangedCells);
        Assert.Empty(_game.Messages);
    }

    /// <summary>
    /// The first number is the brush's direction, the second the anchor of all placed cliffs. Both
    /// matter: for sides 2 and 8, anchor 5 gives tile 101 with direction 0 but 100 with direction
    /// 2, and anchor 7 gives 100 with direction 0.
    /// </summary>
    [Theory]
    [InlineData(0, 5, "", 50)]
    [InlineData(1, 5, "", 51)]
    [InlineData(0, 7, "2 8", 100)]
    [InlineData(0, 5, "2 8", 101)]
    [InlineData(2, 5, "2 8", 100)]
    [InlineData(0, 0, "1 2", 30)]
    [InlineData(0, 2, "2 4", 60)]
    [InlineData(0, 6, "1 8", 90)]
    [InlineData(0, 4, "4 8", 120)]
    [InlineData(0, 0, "1 2 4 8", 30)]
    public void PlainBrush_OrientsTiles_ByTheirAnchors(int direction, int anchor, string sides, int tile)
    {
        _map.SetBrushType(direction, PlainBrush);
        Place(anchor, [new(10, 10), .. SidesOf(sides)]);
        Assert.Equal(tile, At(10, 10).sub_type);
        // Two sides such as "2 8" make a string of 3 characters, so an error is expected for a
        // cliff with no neighbors or with all four.
        Assert.Equal(sides.Length is 0 or > 3, _map.CheckCliffErr(GridSceneDefine.GetDataIDByRC(10, 10), At(10, 10)));
    }

    /// <summary>
    /// The tile alone doesn't tell whether there is an error: with sides 4 and 8, tile 121 is
    /// accepted for neighbors of direction 0 but is an error for those of direction 1.
    /// </summary>
    [Theory]
    [InlineData(2, "", 2, 50, true)]
    [InlineData(0, "1 4", 0, 51, false)]
    [InlineData(1, "1 4", 2, 50, true)]
    [InlineData(1, "2 8", 1, 101, false)]
    [InlineData(0, "1 2", 0, 30, false)]
    [InlineData(0, "1 2", 2, 30, true)]
    [InlineData(0, "1 2", 3, 31, false)]
    [InlineData(0, "2 4", 1, 60, false)]
    [InlineData(0, "2 4", 2, 61, false)]
    [InlineData(0, "1 8", 2, 90, false)]
    [InlineData(0, "1 8", 1, 91, false)]
    [InlineData(0, "4 8", 0, 121, false)]
    [InlineData(0, "4 8", 1, 121, true)]
    public void AnchorBrush_OrientsTiles_ByNeighbors(int direction, string sides, int neighborDirection, int tile, bool hasError)
    {
        _map.SetBrushType(0, AnchorBrush);
        Place(neighborDirection, SidesOf(sides));
        Place(direction, new Vector2i(10, 10));
        Assert.Equal(tile, At(10, 10).sub_type);
        Assert.Equal(hasError, _map.CheckCliffErr(GridSceneDefine.GetDataIDByRC(10, 10), At(10, 10)));
    }

    [Fact]
    public void ChosenVariant_IsKept_UntilNextEdit()
    {
        Place(0, new Vector2i(10, 10));
        // A variant set by hand in rand_id becomes the level at the next recalculation and is then
        // reset to 0, so it applies only once.
        At(10, 10).rand_id = 2;
        Place(6, new Vector2i(10, 10));
        Assert.Equal((2, 0, 6), (At(10, 10).level, At(10, 10).rand_id, At(10, 10).archor_type));
        At(10, 10).rand_id = 1;
        _map.RecalcCliffRandom();
        Assert.Equal((1, 0), (At(10, 10).level, At(10, 10).rand_id));

        var drawn = new HashSet<int>();
        // Cliffs in the same column aren't connected, so each one draws its own level. Ten draws
        // must give both variants.
        for (var row = 20; row < 30; row++)
        {
            Place(0, new Vector2i(row, 20));
            drawn.Add(At(row, 20).level);
        }

        Assert.Equal([1, 2], drawn.Order());
    }

    private static Vector2i[] SidesOf(string sides) =>
        [.. sides.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static side => s_sides[int.Parse(side)])];

    private void Place(int direction, params Vector2i[] cells)
    {
        // All cliffs are set before the single refresh, so each is computed with its neighbors in
        // place.
        foreach (var cell in cells)
            _map.SetCliff(cell, direction);
        _map.RefrashCliffChange();
    }

    private GridCliffData At(int row, int col) => _map.get_cliff_data(row, col)!;
}
