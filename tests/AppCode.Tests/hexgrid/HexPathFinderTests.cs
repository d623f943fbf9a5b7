using GameEngine.SceneNS;
using static GameEngine.SceneNS.HexCoordinates;

namespace AppCode.Tests.hexgrid;

public sealed class HexPathFinderTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly TestMap _map = new();

    private static HexPathFinder Finder => HexPathFinder.instance;

    public void Dispose()
    {
        _map.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void SearchPath_MatchesReferenceImplementation()
    {
        var random = new Random(9);
        for (var row = 0; row < 200; row++)
        {
            for (var col = 0; col < 200; col++)
                _map.Set(row, col, (byte)(random.Next(4) == 0 ? 0 : 3));
        }

        var found = 0;
        for (var i = 0; i < 200; i++)
        {
            var start = new Vector2i(random.Next(200), random.Next(200));
            var goal = new Vector2i(random.Next(200), random.Next(200));
            if (!HexPathFinder.CanWalk(start.x, start.y) || !HexPathFinder.CanWalk(goal.x, goal.y) || start == goal)
                continue;

            var reference = new ReferenceSearch(
                (cell, _) => HexPathFinder.CanWalk(cell.x, cell.y), _ => 1, cell => HexDistance(cell.x, cell.y, goal.x, goal.y));
            var path = Finder.SearchPath(PathType.March, start.x, start.y, goal.x, goal.y);
            Assert.Equal(reference.Find(start, goal) ?? [], path);
            found += path!.Length > 0 ? 1 : 0;
        }

        Assert.InRange(found, 50, 199);
    }

    [Fact]
    public void SearchPath_ToNeighbor_HasTwoCells()
    {
        Assert.Equal([15007, 15008], Finder.SearchPath(PathType.March, 5, 7, 5, 8)!);
        Assert.Equal([15007, 15008], Finder.SearchPath(PathType.March, RCToHex(5, 7), RCToHex(5, 8))!);
    }

    [Fact]
    public void SearchPath_LogsReason_WhenNoPathExists()
    {
        _map.Close(HexNeighbors.GetRangeRC(50, 50, 2, 2));

        Assert.Null(Finder.SearchPath(PathType.March, 5, 5, 5, 5));
        Assert.Empty(_game.Messages);

        Assert.Empty(Finder.SearchPath(PathType.March, 5, 5, 50, 50)!);
        Assert.Equal((MessageKind.Error, "搜索失败，没能搜到可达路径"), _game.Messages[^1]);

        Assert.Null(Finder.SearchPath(PathType.March, 5, 5, 52, 50));
        Assert.Contains("target point cannot attach, (52, 50)", _game.Messages[^1].Text);

        Assert.Null(Finder.SearchPath(PathType.March, 48, 50, 5, 5));
        Assert.Contains("source point cannot attach, (48, 50)", _game.Messages[^1].Text);
    }

    [Fact]
    public void SearchPath_StopsAtSearchLimit()
    {
        Finder.PushArrayHexInfo([], [.. HexNeighbors.GetRangeRC(500, 500, 1, 1).Select(cell => cell.x * 3000 + cell.y)]);

        Assert.Empty(Finder.SearchPath(PathType.March, 500, 700, 500, 500)!);
        Assert.Contains("超过搜索限制次数", _game.Messages[^2].Text);

        Assert.Null(Finder.SearchPath(PathType.Attack, 0, 0, 80_000, 0));
        Assert.Contains("Path Too Long", _game.Messages[^1].Text);
    }

    /// <summary>Cells outside the map share their indices with cells inside it, so a path through them would seem to jump.</summary>
    [Theory]
    [InlineData(7, 0, 19, 0)]
    [InlineData(7, 2999, 19, 2999)]
    [InlineData(0, 7, 0, 19)]
    public void SearchPath_StaysInsideMap_AroundWallAtEdge(int row, int col, int endRow, int endCol)
    {
        var wall = HexNeighbors.GetRangeRC((row + endRow) / 2, (col + endCol) / 2, 5, 0);
        Finder.PushArrayHexInfo([], [.. wall.Select(static cell => cell.x * 3000 + cell.y)]);

        var path = Finder.SearchPath(PathType.March, row, col, endRow, endCol)!;

        Assert.Equal(endRow * 3000 + endCol, path[^1]);
        Assert.All(path.Zip(path.Skip(1)), static step => Assert.Equal(1, HexDistanceByRCIndex(step.First, step.Second)));
    }

    [Fact]
    public void PushArrayHexInfo_ReplacesMapCells()
    {
        _map.Set(80, 80, 0);

        Finder.PushArrayHexInfo([5, 3001], [60001]);
        Vector2i[] closed = [new(0, 50), new(9, 59), new(10, 10), new(20, 1)];
        Vector2i[] open = [new(10, 55), new(20, 10), new(80, 80)];
        Assert.All(closed, cell => Assert.False(HexPathFinder.CanWalk(cell.x, cell.y)));
        Assert.All(open, cell => Assert.True(HexPathFinder.CanWalk(cell.x, cell.y)));

        Finder.PushArrayHexInfo(null, null);
        Assert.All(closed, cell => Assert.True(HexPathFinder.CanWalk(cell.x, cell.y)));
        Assert.True(HexPathFinder.CanWalk(-5, -5));
        Assert.True(HexPathFinder.GetCanWalk(60001));

        Finder.SetSceneDataType();
        Assert.False(HexPathFinder.CanWalk(80, 80));
        Assert.False(HexPathFinder.CanWalk(-1, 5));
    }

    [Fact]
    public void ClosedCells_AreCached_UntilAnotherMapIsUsed()
    {
        _map.Set(5, 5, 0);
        Assert.False(Finder.CanWalk(15005));
        _map.Set(5, 5, 1);
        Assert.False(Finder.CanWalk(15005));

        HexPathFinder.MapSource = null;
        Assert.True(Finder.CanWalk(15005));

        using var next = new TestMap();
        next.Set(6, 6, 0);
        Assert.True(Finder.CanWalk(15005));
        Assert.False(Finder.CanWalk(18006));
    }

    [Fact]
    public void SearchPath_AllocatesOnlyResult_AfterFirstSearch()
    {
        Finder.SearchPath(PathType.March, 5, 5, 5, 150);
        var before = GC.GetAllocatedBytesForCurrentThread();
        var path = Finder.SearchPath(PathType.March, 5, 5, 5, 150)!;
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;

        Assert.InRange(allocated, path.Length * sizeof(int), path.Length * sizeof(int) + 32);
    }
}
