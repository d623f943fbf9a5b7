using GameEngine.SceneNS;
using static GameEngine.SceneNS.HexGridWeightMgr;

namespace AppCode.Tests.hexgrid;

public sealed class DynamicWeightTests : IDisposable
{
    private readonly TestMap _map = new();

    private static HexGridWeightMgr Weights => instance;

    public void Dispose() => _map.Dispose();

    [Fact]
    public void Army_BlocksItsCell()
    {
        Weights.SetHexGridDynamicWeight(new(7, 1000, null, new() { [1] = 1000 }));
        Assert.False(GetCanWalk_Dynamic(1000, 1));
        Assert.Equal(50, GetHexGridDynamicWeight(1000, 2));

        _map.Set(0, 100, 1);
        Weights.SetHexGridDynamicWeight(7, 100, -1, 9);
        Assert.Equal(50, GetHexGridDynamicWeight(1000, 1));
        Assert.False(GetCanWalk(100, 1));
        Assert.True(GetCanWalk(100, 2));
    }

    [Fact]
    public void ArmiesOnSameCell_UseLargestWeight()
    {
        Weights.InitHexGridDynamicWeight(
            [new(1, 100, null, new() { [1] = 300 }), new(2, 100, null, new() { [1] = 1200 }), new(3, 100, null, null)]);
        Assert.Equal(1200, GetHexGridDynamicWeight(100, 1));

        Weights.DelHexGridDynamicWeight(2);
        Assert.Equal(300, GetHexGridDynamicWeight(100, 1));

        Weights.SetHexGridDynamicWeight(new(1, 100, null, new() { [1] = 80 }));
        Assert.Equal(80, GetHexGridDynamicWeight(100, 1));
    }

    [Fact]
    public void LargeArmy_ReservesCellsItMovesInto()
    {
        var army = new HexGridDynamicWeightInfo(1, 15007, 15008, 3, [15007, 15008, 18007], new() { [1] = 1000 });
        Weights.SetHexGridDynamicWeight(army);

        Assert.Equal(new Vector3i(1, -1, 0), army.Dir);
        Assert.Equal([18008, 18009], army.PredetermineRCSet!.Order());
        Assert.False(GetCanWalk(18009, 1));
        Assert.True(GetCanWalkWithoutPredetermine(18009, 1));
        Assert.False(GetCanWalkWithoutPredetermine(15008, 1));

        // The next cell is the same, so the reserved cells don't change.
        Weights.SetHexGridDynamicWeight(1, 15008, 15008, 4);
        Assert.Equal([15008, 18008, 18009], army.Link_RC_Set!.Order());
        Assert.Equal([18008, 18009], army.PredetermineRCSet!.Order());

        // Setting the same record again reserves the cells for the next step.
        Weights.SetHexGridDynamicWeight(army);
        Assert.False(GetHexGridPredetermineCanWalk(18010, 1));

        Weights.DelHexGridDynamicWeight(1);
        Assert.All(HexNeighbors.GetRangeRC(5, 8, 3, 0), cell => Assert.True(GetCanWalk(cell.x * 3000 + cell.y, 1)));
    }

    [Fact]
    public void SetHexGridDynamicWeight_ReplacesLinkedCells()
    {
        var army = new HexGridDynamicWeightInfo(1, 3000, null, new() { [1] = 1000 });
        Weights.SetHexGridDynamicWeight(army);

        Weights.SetHexGridDynamicWeight(1, 3005, -1, 0, [3005, 3006, 6005]);
        Assert.Equal([3005, 3006, 6005], Weights.GetAllLinkRC_Dynamic(3006)!.Order());
        Assert.Null(Weights.GetAllLinkRC_Dynamic(3000));

        Weights.SetHexGridDynamicWeight(1, 3008, -1, 0, null);
        Assert.Equal([3008], Weights.GetAllLinkRC_Dynamic(3008)!);
        Assert.Null(Weights.GetAllLinkRC_Dynamic(3006));

        Weights.SetHexGridDynamicWeight(1, 3008, -1, 0, []);
        Assert.Null(army.RelativeLinkHexSet);
    }

    [Fact]
    public void RemovedArmy_LeavesNoBlockedCells_AfterScriptMovedIt()
    {
        var army = new HexGridDynamicWeightInfo(1, 3000, 3001, 1, null, new() { [1] = 1000 });
        Weights.SetHexGridDynamicWeight(army);

        army.UpdateCurRC(3005);
        army.UpdateNextRC(3006);
        Weights.DelHexGridDynamicWeight(1);

        Assert.All([3000, 3001, 3005, 3006], cell => Assert.True(GetCanWalk(cell, 1)));
        Assert.False(Weights.GetHasDyanamicItem(1));
    }

    [Theory]
    [InlineData(-1, 0, PathCondition.NeedResearch)]
    [InlineData(3001, 3, PathCondition.NeedResearch)]
    [InlineData(3003, 3, PathCondition.NeedWait)]
    [InlineData(3003, 7, PathCondition.NeedResearch)]
    [InlineData(3003, 1, PathCondition.CanWalk)]
    public void CheckWillCollide_DependsOnOtherArmysMove(int otherNext, float otherTime, PathCondition condition)
    {
        Weights.SetHexGridDynamicWeight(new(1, 3001, 3002, 1, null, null));
        Weights.SetHexGridDynamicWeight(new(2, 3002, otherNext, otherTime, null, new() { [1] = 1000 }));

        Assert.Equal(condition, Weights.CheckWillCollide(1, 1));
        Assert.Equal(PathCondition.CanWalk, Weights.CheckWillCollide(1, 2));
    }

    [Fact]
    public void Time_Advances_OnlyWhileMoving()
    {
        var army = new HexGridDynamicWeightInfo(1, 3001, null, null);
        army.UpdateTime(5);
        Assert.Equal(0, army.Time);

        army.UpdateNextRC(3002);
        army.UpdateTime(5);
        Assert.Equal(5, army.Time);
    }

    [Fact]
    public void UnknownArmyIds_LogErrors()
    {
        using var game = new TestGame();

        Weights.SetHexGridDynamicWeight(9, 3001, 3002, 1);
        Weights.DelHexGridDynamicWeight(9);
        Assert.Equal(PathCondition.CanWalk, Weights.CheckWillCollide(9, 1));

        Assert.Equal(
            [
                "【SetHexGridDynamicWeight】不存在的部队 id = 9",
                "【DelHexGridDynamicWeight】尝试删除不存在的部队id = 9",
                "[CheckWillCollide]不存在部队id = 9",
            ],
            game.Messages.Select(message => message.Text));
    }
}
