using System.Collections;
using Plugins.Base;
using Plugins.Common;

namespace AppCode.Tests.core.Http;

/// <summary>Base of tests that load from a local server. Game time only passes when a test advances it.</summary>
public abstract class WebTest : IDisposable
{
    private protected readonly TestGame _game = new();
    private protected readonly LocalServer _server = new();
    private protected readonly List<string> _calls = [];

    private protected string Address => $"http://{_server.Domain}";

    public virtual void Dispose()
    {
        DriverConfig.urlList = null;
        _game.Dispose();
        _server.Dispose();
    }

    private protected Coroutine Start(IEnumerator load) => BaseCoroutineHelper.Instance.StartCoroutine(load);

    private protected void Run(IEnumerator load) => RunUntil(Start(load));

    private protected void RunUntil(Coroutine coroutine) => RunUntil(() => coroutine.IsDone);

    private protected void RunUntil(Func<bool> condition) => _game.RunFramesUntil(condition, speed: 0);

    private protected void Succeed(object? content, string url) => _calls.Add($"{content}");

    private protected void Fail(string url, string error, int kind) => _calls.Add($"failed {kind}");

    private protected string[] RequestedPaths() => [.. _server.Requests.Select(static request => request.Split(' ')[1])];
}
