using GameEngine.SceneNS;
using static GameEngine.SceneNS.HexCoordinates;
using CheckCanWalkType = GameEngine.SceneNS.HexPathFinder.CheckCanWalkType;

namespace AppCode.Tests.hexgrid;

public sealed class FactionPathTests : IDisposable
{
    private const double OwnFaction = 1;
    private const double OtherFaction = 2;

    private readonly TestGame _game = new();
    private readonly TestMap _map = new();

    private static HexPathFinder Finder => HexPathFinder.instance;

    private static HexGridWeightMgr Weights => HexGridWeightMgr.instance;

    public void Dispose()
    {
        _map.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void SearchPath_ACO_MatchesReferenceImplementation()
    {
        TestMap.SetSwitches(true, true, false);
        var random = new Random(4);
        var found = 0;
        for (var i = 0; i < 5000; i++)
        {
            var weight = random.Next(3) == 0 ? 1000 : random.Next(300);
            var cell = random.Next(200) * 3000 + random.Next(200);
            Weights.SetHexGridStaticWeight(new HexGridStaticWeightInfo(cell, null, new() { [OwnFaction] = weight }));
            Weights.SetHexGridDynamicWeight(Army(i, random.Next(200), random.Next(200), 2000));
        }

        for (var i = 0; i < 60; i++)
        {
            var start = new Vector2i(random.Next(200), random.Next(200));
            var goal = new Vector2i(random.Next(200), random.Next(200));
            if (start == goal || !Finder.CanWalk(goal.x, goal.y, OwnFaction, CheckCanWalkType.StaticDynamic))
                continue;

            var path = FindReferencePath(start, goal);
            Assert.Equal(path, Finder.SearchPath_ACO(PathType.March, OwnFaction, start.x, start.y, goal.x, goal.y));
            found += path == null ? 0 : 1;
        }

        Assert.InRange(found, 10, 59);
    }

    [Fact]
    public void SearchPath_ACO_AvoidsNearbyArmies_ButIgnoresDistantOnes()
    {
        CloseColumn(55, openRows: [50, 60]);
        CloseColumn(90, openRows: [50, 60]);
        Weights.SetHexGridDynamicWeight(Army(1, 50, 55, 1000));
        Weights.SetHexGridDynamicWeight(Army(2, 60, 55, 60));
        Weights.SetHexGridDynamicWeight(Army(3, 50, 90, 1000));
        Weights.SetHexGridDynamicWeight(Army(4, 60, 90, 1000));

        Assert.Contains(60 * 3000 + 55, Finder.SearchPath_ACO(PathType.March, OwnFaction, 50, 50, 50, 130)!);
        Assert.Contains(50 * 3000 + 55, Finder.SearchPath_ACO(PathType.March, OtherFaction, 50, 50, 50, 130)!);

        // Withdrawing armies can enter occupied cells.
        Assert.Null(Finder.SearchPath_ACO(PathType.March, OwnFaction, 50, 50, 50, 55));
        Assert.Equal(6, Finder.SearchPath_ACO(PathType.WithDraw, OwnFaction, 50, 50, 50, 55)!.Length);

        // An army in the only gap blocks the path.
        var around = HexNeighbors.GetRangeRC(150, 50, 1, 1);
        _map.Close(around.Skip(1));
        Weights.SetHexGridDynamicWeight(Army(5, around[0].x, around[0].y, 1000));
        Assert.Null(Finder.SearchPath_ACO(PathType.March, OwnFaction, 150, 50, 150, 60));
    }

    [Fact]
    public void SearchPath_ACO_NeverJumpsBetweenEdges_OnLargestMap()
    {
        // There are paths along one row and both edges. The left edge is slow, so the search also expands the right one.
        using var map = new TestMap(3000);
        for (var row = 0; row <= 301; row++)
        {
            var closed = Enumerable.Range(0, 3000).Where(col => row == 301 || (row != 5 && col is > 0 and < 2999));
            map.Close(closed.Select(col => new Vector2i(row, col)));
            Weights.SetHexGridStaticWeight(new HexGridStaticWeightInfo(row * 3000, null, new() { [OwnFaction] = 999 }));
        }

        var path = Finder.SearchPath_ACO(PathType.March, OwnFaction, 5, 1500, 300, 0)!;

        Assert.All(path.Zip(path.Skip(1)), static step => Assert.Equal(1, HexDistanceByRCIndex(step.First, step.Second)));
    }

    [Fact]
    public void ClosedGoal_IsReachable_OnlyForAttackers()
    {
        var city = HexNeighbors.GetRangeRC(50, 50, 2, 0).Select(cell => cell.x * 3000 + cell.y).ToArray();
        Weights.SetHexGridStaticWeight(new HexGridStaticWeightInfo(150050, city, new() { [OwnFaction] = 1000 }));

        Assert.Null(Finder.SearchPath_ACO(PathType.March, OwnFaction, 50, 60, 50, 50));
        Assert.Null(Finder.SearchPath_ACO(PathType.WithDraw, OwnFaction, 50, 60, 50, 50));
        Assert.Equal(11, Finder.SearchPath_ACO(PathType.Attack, OwnFaction, 50, 60, 50, 50)!.Length);
        Assert.Null(Finder.SearchPath_ACO(PathType.March, OwnFaction, 50, 60, 50, 50));
        Assert.Empty(_game.Messages);
    }

    [Fact]
    public void SearchPath_ACO_LogsMissingPath_UnlessSilenced()
    {
        _map.Close(HexNeighbors.GetRangeRC(50, 50, 1, 1));

        Assert.Null(Finder.SearchPath_ACO(PathType.March, OwnFaction, 50, 60, 50, 50, true));
        Assert.Empty(_game.Messages);
        Assert.Null(Finder.SearchPath_ACO(PathType.March, OwnFaction, 50, 60, 50, 50));
        Assert.Equal("搜索失败，没能搜到可达路径，起点：150060，终点：150050", _game.Messages.Single().Text);
    }

    [Fact]
    public void Concentration_IncreasesWithEachPath_UpToFour()
    {
        TestMap.SetSwitches(true, true, false);
        int[] path = [];
        for (var i = 0; i < 5; i++)
            path = Finder.SearchPath_ACO(PathType.March, OwnFaction, 5, 5, 5, 15)!;
        Assert.All(path, cell => Assert.Equal(4, Finder.GetRCConcentration(OwnFaction, cell)));

        Finder.ReduceRCConcentration(OwnFaction, path[0]);
        Finder.ReduceRCConcentration(OwnFaction, 0);
        Finder.ReduceRCConcentration(OtherFaction, path[0]);
        Assert.Equal(3, Finder.GetRCConcentration(OwnFaction, path[0]));
        Assert.Equal(0, Finder.GetRCConcentration(OwnFaction, 0));
        Assert.Equal(0, Finder.GetRCConcentration(OtherFaction, path[0]));

        TestMap.SetSwitches(true, false, false);
        Finder.SearchPath_ACO(PathType.March, OwnFaction, 5, 5, 5, 15);
        Assert.Equal(0, Finder.GetRCConcentration(OwnFaction, path[0]));
        TestMap.SetSwitches(true, true, false);
        Assert.Equal(3, Finder.GetRCConcentration(OwnFaction, path[0]));
    }

    [Fact]
    public void AddPreSearchPath_IgnoresReversedDuplicates()
    {
        Finder.AddPreSearchPath(15005, 15015, OwnFaction, PathType.March);
        TestMap.SetSwitches(true, true, true);
        Finder.AddPreSearchPath(15005, 15005, OwnFaction, PathType.March);
        Finder.StartPreSearchPath();
        Assert.Equal(0, Finder.GetRCConcentration(OwnFaction, 15005));

        Finder.AddPreSearchPath(15005, 15015, OwnFaction, PathType.March);
        Finder.AddPreSearchPath(15015, 15005, OwnFaction, PathType.March);
        Finder.StartPreSearchPath(OwnFaction);
        Assert.Equal(1, Finder.GetRCConcentration(OwnFaction, 15005));

        Finder.AddPreSearchPath(15005, 15015, OwnFaction, PathType.Attack);
        Finder.AddPreSearchPath(15005, 15015, OtherFaction, PathType.March);
        Finder.StartPreSearchPath();
        Assert.Equal(3, Finder.GetRCConcentration(OwnFaction, 15005));
        Assert.Equal(1, Finder.GetRCConcentration(OtherFaction, 15005));
    }

    [Fact]
    public void StaticWeightChange_ReroutesPathsOfAffectedFaction()
    {
        TestMap.SetSwitches(true, true, true);
        Finder.AddPreSearchPath(15005, 15015, OwnFaction, PathType.March);
        Finder.AddPreSearchPath(15005, 15015, OtherFaction, PathType.March);
        Finder.StartPreSearchPath();
        Finder.StartPreSearchPath();

        var wall = Enumerable.Range(1, 9).Select(row => new HexGridStaticWeightInfo(row * 3000 + 10, null, new() { [OwnFaction] = 1000 }));
        Weights.InitHexGridStaticWeight([.. wall]);

        Assert.Equal(1, Finder.GetRCConcentration(OwnFaction, 15005));
        Assert.All(Enumerable.Range(1, 9), row => Assert.Equal(0, Finder.GetRCConcentration(OwnFaction, row * 3000 + 10)));
        Assert.Equal(2, Finder.GetRCConcentration(OtherFaction, 15005));

        TestMap.SetSwitches(true, true, false);
        Finder.HandleStaticWeightChange([OwnFaction]);
        Assert.Equal(0, Finder.GetRCConcentration(OwnFaction, 15005));
    }

    [Fact]
    public void PreSearchFromClosedCell_LogsError()
    {
        _map.Set(5, 5, 0);
        TestMap.SetSwitches(true, true, true);
        Finder.AddPreSearchPath(15005, 15015, OwnFaction, PathType.March);

        Finder.StartPreSearchPath();

        Assert.Contains("source point cannot attach, (5, 5)", _game.Messages.Single().Text);
        Assert.Equal(0, Finder.GetRCConcentration(OwnFaction, 15015));
    }

    private void CloseColumn(int col, int[] openRows) =>
        _map.Close(Enumerable.Range(0, 200).Except(openRows).Select(row => new Vector2i(row, col)));

    private static int[]? FindReferencePath(Vector2i start, Vector2i goal)
    {
        var target = RCToWorld(goal.x, goal.y);
        var direction = target - RCToWorld(start.x, start.y);
        return new ReferenceSearch(CanEnter, Cost, Estimate).Find(start, goal);

        bool CanEnter(Vector2i cell, int expandedCells)
        {
            var isFar = expandedCells > 9 || cell == goal;
            return Finder.CanWalk(cell.x, cell.y, OwnFaction, isFar ? CheckCanWalkType.Static : CheckCanWalkType.StaticDynamic);
        }

        int Cost(Vector2i cell) => HexGridWeightMgr.GetHexGridWeight(cell.x * 3000 + cell.y, OwnFaction) / 10;

        int Estimate(Vector2i cell) =>
            (int)WorldDistance(cell.x, cell.y, goal.x, goal.y)
            + (int)Vector3.Cross(direction, target - RCToWorld(cell.x, cell.y)).Length() / (int)direction.Length()
            - Finder.GetRCConcentration(OwnFaction, cell.x * 3000 + cell.y);
    }

    private static HexGridDynamicWeightInfo Army(double id, int row, int col, int weight) =>
        new(id, row * 3000 + col, null, new() { [OwnFaction] = weight });
}
