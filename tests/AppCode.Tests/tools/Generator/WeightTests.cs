using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.tools.Generator;

public class WeightTests
{
    [Fact]
    public void WeightOrder_IsStable_AndSkipsBlockedCells()
    {
        int[] weights = [.. Enumerable.Range(0, 300).Select(static i => i * 37 % 140)];
        int[] sorted = [.. Enumerable.Range(0, 300).Where(i => weights[i] < 100).OrderBy(i => weights[i])];
        var ranking = new WeightRanking(weights);
        Assert.Equal(sorted.Length, ranking.Count);
        for (var rank = 0; rank < sorted.Length; rank++)
            Assert.Equal(sorted[rank], ranking.GetIndexOfRank(rank));
        Assert.Equal(0, new WeightRanking([100, 250]).Count);

        WeightRanking equal = new([5, 9, 5, 5]);
        Assert.Equal((3, 0, 2, 1), (equal.GetIndexOfRank(0, 3), equal.GetIndexOfRank(1, 3), equal.GetIndexOfRank(2, 3), equal.GetIndexOfRank(3, 3)));
    }

    [Theory]
    [InlineData(false, 50, 0, 5, 100)]
    [InlineData(true, 51, 2, 6, 40)]
    public void ChangeRangeWeight_RaisesEachCellInRange(bool isZone, int col, int min, int max, int by)
    {
        var state = new StateGenerateInfo(1);
        for (var i = 0; i < 10_000; i++)
            state.weight_info_dic.SetWeight(i / 100, i % 100, 1);
        GridServerDataHelper.ChangeRangeWeight(state, 50, col, min, max, by, isZone);

        var raised = HexNeighbors.GetRangeRC(50, col, max, min).ToHashSet();
        for (var i = 0; i < 10_000; i++)
            Assert.Equal(raised.Contains(new(i / 100, i % 100)) ? 1 + by : 1, state.weight_info_dic.Weights[i]);
    }

    [Theory]
    [InlineData(true, 40, 100, 103)]
    [InlineData(true, 100, 40, 103)]
    [InlineData(false, 100, 100, 203)]
    public void OverlappingZones_UseLargestWeight(bool isZone, int first, int second, int weight)
    {
        var cells = new WeightTable();
        cells.SetWeight(0, 0, 3);
        cells.RaiseWeight(0, first, isZone);
        cells.RaiseWeight(0, second, isZone);
        Assert.Equal(weight, cells.Weights[0]);
    }

    [Fact]
    public void WeightedRandom_RespectsWeights()
    {
        RandomUtils.InitSeed(3);
        for (var uid = -150; uid < 150; uid++)
        {
            Assert.Equal(4, GridServerDataHelper.GetRangeRandom(uid, 4, 4));
            Assert.InRange(GridServerDataHelper.GetWeightRandom(uid, [250, 250, 250, 250, 0], [0, 1, 1, 1, 1]), 1, 3);
            Assert.Equal(-1, GridServerDataHelper.GetWeightRandom(uid, [250, 250], [0, 0]));
            Assert.Equal(0, GridServerDataHelper.GetWeightRandom(uid, []));
        }

        for (var uid = 0; uid < 100; uid++)
        {
            Assert.Equal(RandomUtils.GetRandom(uid, 0) - 1, GridServerDataHelper.GetRangeRandom(uid, 0, 99));
            Assert.Equal(RandomUtils.GetRandom(uid, 1) <= 40 ? 0 : 3, GridServerDataHelper.GetWeightRandom(uid, [new(0, 40), new(3, 60)]));
        }
    }
}
