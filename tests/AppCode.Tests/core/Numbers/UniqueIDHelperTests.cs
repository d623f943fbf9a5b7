using GameEngine.Utils;

namespace AppCode.Tests.core.Numbers;

public class UniqueIDHelperTests
{
    [Fact]
    public void GetUniqueID_WrapsAround_WithoutTracking()
    {
        var ids = new UniqueIDHelper(1, 3, false);

        Assert.Equal([1, 2, 3, 1], Enumerable.Range(0, 4).Select(_ => ids.GetUniqueID()));
        Assert.False(ids.IsExsitUniqueID(1));
    }

    [Fact]
    public void GetUniqueID_SkipsUsedIds_WithTracking()
    {
        var ids = new UniqueIDHelper(0, 2, true);
        Assert.True(ids.AddUniqueID(1));
        Assert.False(ids.AddUniqueID(1));

        Assert.Equal([0, 2, 0], Enumerable.Range(0, 3).Select(_ => ids.GetUniqueID()));

        ids.RemoveUniqueIDRollBack(1);
        Assert.Equal(1, ids.GetUniqueID());
    }
}
