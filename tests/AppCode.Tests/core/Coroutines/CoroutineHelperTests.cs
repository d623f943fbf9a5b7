using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace AppCode.Tests.core.Coroutines;

public sealed class CoroutineHelperTests : IDisposable
{
    private readonly TestGame _game = new();
    private int _steps;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void StartCoroutine_CreatesNamedRunner_UntilDestroyed()
    {
        var host = CoroutineHelper.Instance;
        host.StartCoroutine("Loader", Count());
        _game.RunFrames(2);

        Assert.Equal(3, _steps);
        Assert.NotNull(SceneObject.Find("CoroutineHelper/Loader"));

        host.DestroyCoroutineCore("Loader");
        _game.RunFrames(2);
        Assert.Equal(3, _steps);
        Assert.Null(host.GetCoroutineCore("Loader"));

        host.StartCoroutine("Loader", Count());
        Assert.Equal(4, _steps);
    }

    [Fact]
    public void StopCoroutine_StopsOnlyGivenTask()
    {
        var host = BaseCoroutineHelper.Instance;
        var steps = Count();
        var coroutine = host.StartCoroutine(steps);
        host.StartCoroutine(Count());
        host.StopCoroutine(coroutine);
        _game.RunFrames();
        Assert.Equal(3, _steps);

        host.StopAllCoroutines();
        _game.RunFrames();
        Assert.Equal(3, _steps);

        var other = CoroutineMgr.instance;
        coroutine = other.StartCorountine(Count());
        other.StartCorountine(Count());
        other.StopCoroutines(coroutine);
        _game.RunFrames();
        Assert.Equal(6, _steps);
        other.StopAllCoroutines();
        _game.RunFrames();
        Assert.Equal(6, _steps);
    }

    [Fact]
    public void StopCoroutine_LogsError_ForUnknownRunner()
    {
        BaseCoroutineHelper.Instance.StopCoroutine("nobody", Count());
        BaseCoroutineHelper.Instance.StopAllCoroutines("nobody");

        Assert.Contains("You StopCoroutine with error coreName:nobody", _game.Messages[0].Text);
        Assert.Contains("Not have this coreName:nobody", _game.Messages[1].Text);
    }

    [Fact]
    public void WaitForSeconds_CallsBackOnce_InGameTime()
    {
        CoroutineMgr.instance.WaitForSeconds(2, () => _steps++);
        _game.Engine.Clock.TimeScale = 0;
        _game.RunFrames(200);
        _game.Engine.Clock.TimeScale = 1;
        _game.RunFrames(127);
        Assert.Equal(0, _steps);

        _game.RunFrames(3);
        Assert.Equal(1, _steps);
    }

    [Fact]
    public void StartCorountine_ReturnsNull_WithoutRunner()
    {
        var host = CoroutineMgr.instance;
        SceneObject.Find("CoroutineMgr")!.DestroyNow();

        Assert.Null(host.StartCorountine(Count()));
        host.StopCoroutines(null);
    }

    private IEnumerator Count()
    {
        while (true)
        {
            _steps++;
            yield return null;
        }
    }
}
