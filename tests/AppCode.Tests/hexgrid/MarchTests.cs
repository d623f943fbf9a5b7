using GameEngine.SceneNS;

namespace AppCode.Tests.hexgrid;

/// <summary>
/// Simulates ten minutes of marches in the same way as the scripts. Armies of four factions cross one map and block each other.
/// </summary>
public sealed class MarchTests : IDisposable
{
    private const int MapSize = 200;
    private const int Armies = 2000;
    private const int Factions = 4;
    private const float Minutes = 10;

    private readonly Random _random = new(3);
    private readonly TestMap _map = new(MapSize);
    private readonly PriorityQueue<Army, (float Time, int Order)> _orders = new();
    private readonly List<Army> _armies = [];
    private int _orderCount;
    private int _stepCount;
    private int _waitCount;
    private int _newPaths;

    private static HexGridWeightMgr Weights => HexGridWeightMgr.instance;

    public void Dispose() => _map.Dispose();

    [Fact]
    public void Armies_NeverShareCell_WithOtherFactions()
    {
        for (var i = 0; i < MapSize * 10; i++)
            _map.Set(_random.Next(MapSize), _random.Next(MapSize), 0);
        _map.Set(0, 0, 0);      // the one cell that no army can reserve
        for (var i = 0; i < Armies; i++)
            Place(i);

        var nextCheck = 10f;
        while (_orders.TryDequeue(out var army, out var order) && order.Time < Minutes * 60)
        {
            if (order.Time >= nextCheck)
            {
                nextCheck += 10;
                foreach (var cell in _armies.GroupBy(each => each.Cell))
                    Assert.Single(cell.Select(each => each.Faction).Distinct());
            }

            Advance(army, order.Time);
        }

        Assert.True(_stepCount > Armies * 50 && _waitCount > Armies && _newPaths > Armies,
            $"{_stepCount} steps, {_waitCount} waits, {_newPaths} new paths");

        foreach (var army in _armies)
            Weights.DelHexGridDynamicWeight(army.Id);
        for (var cell = 0; cell < MapSize * 3000; cell++)
        {
            if (HexPathFinder.GetCanWalk(cell))
                Assert.All(Enumerable.Range(0, Factions), faction => Assert.True(HexGridWeightMgr.GetCanWalk(cell, faction)));
        }
    }

    private void Place(int id)
    {
        var army = new Army { Id = id, Faction = id % Factions };
        do
            army.Cell = _random.Next(MapSize) * 3000 + _random.Next(MapSize);
        while (!HexGridWeightMgr.GetCanWalk(army.Cell, army.Faction));

        var others = Enumerable.Range(0, Factions).Where(faction => faction != army.Faction);
        var weights = others.ToDictionary(faction => (double)faction, _ => 1000);
        Weights.SetHexGridDynamicWeight(new HexGridDynamicWeightInfo(id, army.Cell, null, weights));
        _armies.Add(army);
        Schedule(army, (float)_random.NextDouble());
    }

    /// <summary>Moves the army to its next cell, and searches for the following one.</summary>
    private void Advance(Army army, float time)
    {
        if (army.Next > 0)
        {
            Weights.SetHexGridDynamicWeight(army.Id, army.Next, -1, 0);
            army.Cell = army.Next;
            army.Next = -1;
            _stepCount++;
        }

        if (!army.Path.TryPeek(out var next))
        {
            FindPath(army);
            Schedule(army, time + 1);
            return;
        }

        var arrival = time + 2 + (float)_random.NextDouble() * 6;
        switch (TryStep(army, next, arrival))
        {
            case PathCondition.CanWalk:
                army.Next = army.Path.Dequeue();
                Schedule(army, arrival);
                return;
            case PathCondition.NeedResearch:
                army.Path.Clear();
                _newPaths++;
                break;
            default:
                _waitCount++;
                break;
        }

        Weights.SetHexGridDynamicWeight(army.Id, army.Cell, -1, 0);
        Schedule(army, time + 1);
    }

    private static PathCondition TryStep(Army army, int next, float arrival)
    {
        if (!HexGridWeightMgr.GetHexGridPredetermineCanWalk(next, army.Faction))
            return PathCondition.NeedWait;

        Weights.SetHexGridDynamicWeight(army.Id, army.Cell, next, arrival);
        return Weights.CheckWillCollide(army.Id, army.Faction);
    }

    private void FindPath(Army army)
    {
        var (row, col) = (army.Cell / 3000, army.Cell % 3000);
        var (targetRow, targetCol) = (RandomNear(row), RandomNear(col));
        var path = HexPathFinder.instance.SearchPath_ACO(PathType.March, army.Faction, row, col, targetRow, targetCol, true);
        army.Path = new Queue<int>(path?.Skip(1) ?? []);
    }

    private int RandomNear(int coordinate) => Math.Clamp(coordinate + _random.Next(-30, 31), 0, MapSize - 1);

    private void Schedule(Army army, float time) => _orders.Enqueue(army, (time, _orderCount++));

    private sealed class Army
    {
        public int Id;
        public int Faction;
        public int Cell;
        public int Next = -1;
        public Queue<int> Path = [];
    }
}
