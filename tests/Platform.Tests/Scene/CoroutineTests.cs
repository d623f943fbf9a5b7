using System.Collections;

namespace Platform.Tests.Scene;

public sealed class CoroutineTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly Runner _runner;
    private readonly List<string> _log = [];

    public CoroutineTests() => _runner = new SceneObject("runner").AddComponent<Runner>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void StartTask_RunsUntilFirstWait_ThenOncePerFrame()
    {
        _runner.StartCoroutine(Steps());
        Assert.Equal(["one"], _log);

        _game.RunFrames();
        Assert.Equal(["one", "two"], _log);
        _game.RunFrames(5);
        Assert.Equal(["one", "two", "three"], _log);

        IEnumerator Steps()
        {
            _log.Add("one");
            yield return null;
            _log.Add("two");
            yield return 17;
            _log.Add("three");
        }
    }

    [Fact]
    public void Tasks_CanWaitForSecondsTasksAndNestedSteps()
    {
        _game.Engine.Clock.TimeScale = 0.5f;
        var first = _runner.StartCoroutine(Wait());
        _runner.StartCoroutine(Follow());

        _game.RunFrames(120);
        Assert.Empty(_log);
        _game.RunFrames(12);
        Assert.Equal(["waited", "nested", "followed"], _log);

        IEnumerator Wait()
        {
            yield return new WaitForSeconds(1);
            _log.Add("waited");
        }

        IEnumerator Follow()
        {
            yield return first;
            yield return Nested();
            _log.Add("followed");
        }

        IEnumerator Nested()
        {
            yield return WaitForEndOfFrame.Instance;
            _log.Add("nested");
        }
    }

    [Fact]
    public void Tasks_CanWaitForDotNetTask_AndGetResultOrError()
    {
        var work = new TaskCompletionSource<string>();
        _runner.StartCoroutine(Wait());
        _game.RunFrames(3);
        Assert.Equal(["done"], _log);

        work.SetException(new IOException("broken"));
        _game.RunFrames();
        Assert.Equal(["done", "broken"], _log);

        IEnumerator Wait()
        {
            var first = Task.FromResult("done");
            yield return first;
            _log.Add(first.Result);
            yield return work.Task;
            _log.Add(work.Task.Exception!.InnerException!.Message);
        }
    }

    [Theory]
    [InlineData("handle", true)]
    [InlineData("steps", true)]
    [InlineData("all", true)]
    [InlineData("inactive", true)]
    [InlineData("destroyed", true)]
    [InlineData("removed", true)]
    [InlineData("disabled", false)]
    public void Task_Ends_WhenStoppedOrItsObjectIsDeactivated(string method, bool ends)
    {
        var steps = Count();
        var coroutine = _runner.StartCoroutine(steps);
        switch (method)
        {
            case "handle": _runner.StopCoroutine(coroutine); break;
            case "steps": _runner.StopCoroutine(steps); break;
            case "all": _runner.StopAllCoroutines(); break;
            case "inactive": _runner.SceneObject.SetActive(false); _runner.SceneObject.SetActive(true); break;
            case "destroyed": _runner.SceneObject.DestroyNow(); break;
            case "removed": _runner.DestroyNow(); break;
            case "disabled": _runner.Enabled = false; break;
        }

        _game.RunFrames(3);

        Assert.Equal(ends ? 1 : 4, _log.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void StartTask_LogsError_OnInactiveOrDestroyedObject(bool isDestroyed)
    {
        if (isDestroyed)
            _runner.DestroyNow();
        else
            _runner.SceneObject.SetActive(false);

        var coroutine = _runner.StartCoroutine(Count());
        _game.RunFrames(2);

        Assert.True(coroutine.IsDone);
        Assert.Empty(_log);
        Assert.Contains(_game.Messages, message => message.Kind == MessageKind.Error);
    }

    [Fact]
    public void StartTask_Throws_WithoutSteps()
    {
        Assert.Throws<ArgumentNullException>(() => _runner.StartCoroutine(null!));
        _game.RunFrames();
    }

    [Fact]
    public void TaskException_EndsTask_AndIsLogged()
    {
        var coroutine = _runner.StartCoroutine(Fail());
        var waiting = _runner.StartCoroutine(WaitBadly());
        _runner.StartCoroutine(Count());

        _game.RunFrames(2);

        Assert.True(coroutine.IsDone && waiting.IsDone);
        Assert.Equal(3, _log.Count);
        Assert.Equal(2, _game.Messages.Count(message => message.Kind == MessageKind.Exception));

        static IEnumerator WaitBadly()
        {
            yield return new BadWait();
        }

        static IEnumerator Fail()
        {
            yield return null;
            throw new InvalidOperationException("no");
        }
    }

    private IEnumerator Count()
    {
        while (true)
        {
            _log.Add("again");
            yield return null;
        }
    }

    private sealed class Runner : Component;

    private sealed class BadWait : IWaitable
    {
        public bool IsDone => throw new InvalidOperationException("no");
    }
}
