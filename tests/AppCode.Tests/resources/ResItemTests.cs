using GameEngine.ResNS;

namespace AppCode.Tests.resources;

public class ResItemTests
{
    /// <summary>Scripts can set the dependencies of an item.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2)]
    public void SetDependedResItems_Throws_ForCircularDependencies(int between)
    {
        var (item, last) = (new ResItem(), new ResItem());
        var first = item;
        for (var i = 0; i < between; i++)
        {
            var next = i == between - 1 ? last : new ResItem();
            first.SetDependedResItems([next]);
            first = next;
        }

        Assert.Throws<ArgumentException>(() => first.SetDependedResItems([new ResItem(), item]));
        item.AddRef();
        Assert.Equal((1, between > 0 ? 2 : 0), (item.refCount, last.refCount));
    }
}
