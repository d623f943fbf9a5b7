using GameEngine.SceneNS;

namespace AppCode.Tests.hexgrid;

public sealed class StaticWeightTests : IDisposable
{
    private readonly TestMap _map = new();

    private static HexGridWeightMgr Weights => HexGridWeightMgr.instance;

    public void Dispose() => _map.Dispose();

    [Theory]
    [InlineData(200, 1500)]
    [InlineData(1500, 200)]
    public void OverlappingItems_UseLargestWeight(int first, int second)
    {
        Weights.SetHexGridStaticWeight(new(3001, [3001, 3002], new() { [1] = first }));
        Weights.SetHexGridStaticWeight(new(3003, [3002, 3003], new() { [1] = second }));

        Assert.Equal(first, HexGridWeightMgr.GetHexGridStaticWeight(3001, 1));
        Assert.Equal(1500, HexGridWeightMgr.GetHexGridStaticWeight(3002, 1));
        Assert.Equal(50, HexGridWeightMgr.GetHexGridStaticWeight(3002, 2));
        Assert.Equal(50, HexGridWeightMgr.GetHexGridStaticWeight(3004, 1));
        Assert.False(HexGridWeightMgr.GetCanWalk_Static(3002, 1));
        Assert.True(HexGridWeightMgr.GetCanWalk_Static(3002, 2));

        // A shared cell is free as soon as one of its items is removed.
        Weights.DelHexGridStaticWeight(3001);
        Assert.Equal(50, HexGridWeightMgr.GetHexGridStaticWeight(3002, 1));
        Assert.Equal(second, HexGridWeightMgr.GetHexGridStaticWeight(3003, 1));
    }

    [Fact]
    public void SetHexGridStaticWeight_OnlyIncreasesWeights_ForSameCenter()
    {
        Weights.SetHexGridStaticWeight(new(3001, [], new() { [1] = 300, [2] = 300 }));
        Weights.SetHexGridStaticWeight(new(3001, null, new() { [1] = 100, [2] = 400 }));

        Assert.Equal(300, HexGridWeightMgr.GetHexGridStaticWeight(3001, 1));
        Assert.Equal(400, HexGridWeightMgr.GetHexGridStaticWeight(3001, 2));
        Assert.Equal([3001], Weights.GetAllLinkRC_Static(3001)!);
    }

    [Fact]
    public void GetAllLinkRC_Static_ReturnsCellsOfItem()
    {
        Weights.SetHexGridStaticWeight(new(3001, [3001, 3002], null));
        Assert.Equal([3001, 3002], Weights.GetAllLinkRC_Static(3002)!);
        Assert.Null(Weights.GetAllLinkRC_Static(3003));
        Assert.Equal(50, HexGridWeightMgr.GetHexGridStaticWeight(3001, 1));

        Weights.ClearAllStaticGridWeight();
        Assert.Null(Weights.GetAllLinkRC_Static(3002));
    }

    [Fact]
    public void DelHexGridStaticWeight_LogsError_ForUnknownItem()
    {
        using var game = new TestGame();

        Weights.DelHexGridStaticWeight(7);

        Assert.StartsWith("【DelHexGridStaticWeight】", game.Messages.Single().Text);
        Assert.EndsWith(", center_rc = 7", game.Messages.Single().Text);
    }
}
