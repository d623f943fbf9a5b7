using GameEngine.ResNS;

namespace AppCode.Tests.resources;

public sealed class LoadTaskBatchTests : IDisposable
{
    private static readonly ResManager.LoadFinished s_callback = _ => { };
    private static readonly ResManager.LoadFinished s_otherCallback = _ => { };

    private readonly TestGame _game = new();
    private readonly LoadTaskBatch _batch = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Tasks_AreOrderedByPriority_ThenByTime()
    {
        Push("low", LoadPriority.Low);
        Push("high", LoadPriority.High);
        Push("normal", LoadPriority.Normal);
        Push("late", LoadPriority.High);
        Push("low", LoadPriority.High);

        Assert.Equal(["high", "late", "normal", "low", null], Enumerable.Range(0, 5).Select(_ => Pop()));
        Assert.Equal(2, _batch.PopTaskSetState("low").reqs!.Count);
    }

    [Fact]
    public void MergedRequests_UseHighestContentType()
    {
        _batch.PushTask(LoadParam.ABLoadParam("a", s_callback));
        Push("a", LoadPriority.Low);

        Assert.Equal(RIContentType.RICT_AB_ASYNC_RESOBJ, _batch.GetCurUpestRICType("a"));
        Assert.Contains(_game.Messages, message => message.Text.Contains("<color=red> a need up RICType(2->4) </color>"));
    }

    [Theory]
    [InlineData(false, false, 1, null)]
    [InlineData(true, false, 0, "a")]
    [InlineData(false, true, 0, null)]
    public void CancelWaitTask_RemovesTask_OnlyWithoutOtherCallers(bool hasOther, bool isRunning, int result, string? next)
    {
        Push("a", LoadPriority.Normal);
        if (hasOther)
            _batch.PushTask(new LoadParam("a", s_otherCallback));
        if (isRunning)
            Pop();

        Assert.Equal(result, _batch.CancelWaitTask("a", s_callback));
        Assert.Equal(next, Pop());
    }

    [Fact]
    public void CancelTask_RemovesWaitingTasks_ButNotRunningOnes()
    {
        Push("a", LoadPriority.Normal);
        Push("a", LoadPriority.Normal);
        Push("b", LoadPriority.Normal);
        Assert.Equal(2, _batch.CancelTask("a", s_callback));
        Assert.Equal(0, _batch.CancelTask("a", s_callback));
        Assert.Equal("b", Pop());
        Assert.Equal(1, _batch.CancelTask("b", s_callback));

        Assert.Empty(_batch.PopTaskSetState("b").reqs!);
    }

    private void Push(string path, LoadPriority priority) => _batch.PushTask(new LoadParam(path, s_callback, pr: priority));

    private string? Pop() => _batch.PopTask()?.loadParam.resPath;
}
