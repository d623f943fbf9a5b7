using GameEngine.SceneNS;

namespace AppCode.Tests.hexgrid;

public class HexCellPriorityQueueTests
{
    private readonly HexCellPriorityQueue _queue = new();

    [Fact]
    public void Dequeue_ReturnsLastAdded_AmongEqualPriorities()
    {
        var (a, b, c, later) = (Add(1, 5), Add(2, 5), Add(3, 5), Add(4, 9));
        MoveTo(later, 5);
        MoveTo(b, 5);

        Assert.Equal([b, later, c, a, HexCell.None], DequeueAll());
    }

    [Fact]
    public void Dequeue_PrefersGoal_AmongEqualPriorities()
    {
        _queue.Target_Cell = 2 * 3000;
        var (first, goal, last, lower) = (Add(1, 5), Add(2, 5), Add(3, 5), Add(4, 4));

        Assert.Equal([lower, goal, last, first, HexCell.None], DequeueAll());
    }

    [Theory]
    [InlineData(-3)]
    [InlineData(2)]
    [InlineData(1 << 20)]
    [InlineData(2_000_000_000)]
    public void Dequeue_OrdersPrioritiesOfAnySize(int priority)
    {
        var last = Add(1, 2_000_000_001);
        var cell = Add(2, priority);
        Assert.Equal(cell, _queue.Dequeue());

        var lower = Add(3, priority - 1);
        Assert.Equal([lower, last, HexCell.None], DequeueAll());
        Assert.Equal(0, _queue.Count);
    }

    [Fact]
    public void Clear_RemovesAllCells()
    {
        Add(1, 5);
        var outside = _queue.AddNode(-7, 3);
        Assert.Equal(outside, _queue.GetCacheHexCell(-7 * 3000 + 3));

        _queue.Clear();

        Assert.Equal(HexCell.None, _queue.Dequeue());
        Assert.Equal(HexCell.None, _queue.GetCacheHexCell(3000));
        Assert.Equal(HexCell.None, _queue.GetCacheHexCell(-7 * 3000 + 3));
    }

    [Fact]
    public void MemoryUse_DependsOnSearchSize_NotMapSize()
    {
        var before = GC.GetAllocatedBytesForCurrentThread();
        var queue = new HexCellPriorityQueue();
        for (var start = 0; start < 3000; start += 100)
        {
            queue.Clear();
            for (var i = 0; i < 10_000; i++)
                queue.AddNode(start + i / 100, start + i % 100);
            Assert.Equal(5_050, queue.GetCacheHexCell((start + 50) * 3000 + start + 50));
        }

        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 4 << 20);
    }

    private int Add(int row, int priority)
    {
        var cell = _queue.AddNode(row, 0);
        _queue[cell].Weight = priority;
        _queue.Enqueue(cell);
        return cell;
    }

    private void MoveTo(int cell, int priority) => _queue.Change(cell, priority);

    private List<int> DequeueAll()
    {
        List<int> cells = [];
        do
            cells.Add(_queue.Dequeue());
        while (cells[^1] != HexCell.None);
        return cells;
    }
}
