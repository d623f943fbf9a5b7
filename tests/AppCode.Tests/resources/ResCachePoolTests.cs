using GameEngine.ResNS;
using GameEngine.Utils;

namespace AppCode.Tests.resources;

public sealed class ResCachePoolTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly ResCachePool _pool = new();
    private readonly List<ResItem> _items = [];

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(false, new[] { 35, 25, 15, 5, 0, 0 })]
    [InlineData(true, new[] { 45, 45, 45, 45 })]
    public void CacheScan_ChecksFewItemsPerUpdate(bool arePermanent, int[] counts)
    {
        Add(45);
        _items.ForEach(item => item.permanentHold = arePermanent);
        AdvanceTo(61);
        _pool.Update();
        Assert.Equal(45, Count());
        foreach (var count in counts)
        {
            _pool.Update();
            Assert.Equal(count, Count());
            _pool.Update();
            Assert.Equal(count, Count());
            AdvanceTo(_game.Engine.Clock.RealSeconds + 0.35);
        }

        if (!arePermanent)
            return;

        // The scan is complete, so the next one starts 30 seconds after the previous one.
        _items.ForEach(item => item.permanentHold = false);
        _pool.Update();
        Assert.Equal(45, Count());
    }

    [Fact]
    public void UnusedItem_IsRemoved_OneMinuteAfterLastRequest()
    {
        Add(2);
        var (looked, requested) = (_items[0], _items[1]);
        AdvanceTo(150);
        Assert.Same(looked, _pool.OnlyGetResItem("0"));
        Assert.Same(requested, _pool.RequestResItem("1"));
        AdvanceTo(200);
        _pool.Clearup(10, 60);
        Assert.Equal(1, Count());
        requested.ReleaseRef();
        _pool.Clearup(10, 60);
        Assert.Equal(1, Count());
        AdvanceTo(211);
        _pool.Clearup(10, 60);
        Assert.Equal(0, Count());
    }

    [Fact]
    public void Clearup_KeepsUsedAndPermanentItems()
    {
        Add(4);
        _items[0].permanentHold = true;
        _items[1].AddRef();

        Assert.Equal(2, _pool.Clearup());
        Assert.Equal(1, _pool.Clearup(forceClear: true));
        Assert.StartsWith("\n\t(001/", _pool.LogPoolState());
        _pool.AddResItem("1", new ResItem());
        Assert.Same(_items[1], _pool.OnlyGetResItem("1"));
        _pool.ClearAll();
        Assert.Equal("", _pool.LogPoolState());
        Assert.Null(_pool.RemoveResItem("1"));
    }

    private void Add(int count)
    {
        AdvanceTo(0);
        for (var i = 0; i < count; i++)
        {
            _items.Add(new ResItem());
            _items[i].UpdateRequestTime();
            _pool.AddResItem($"{i}", _items[i]);
        }
    }

    private int Count() => _pool.LogPoolState().Count(character => character == '\n');

    /// <param name="seconds">Since the game's start.</param>
    private void AdvanceTo(double seconds)
    {
        _game.Time.Advance(seconds - _game.Engine.Clock.RealSeconds);
        TimeHelper.Update();
    }
}
