using static Plugins.Utils.WWWHelper;

namespace AppCode.Tests.core.Http;

public sealed class WWWHelperTests : WebTest
{
    [Fact]
    public void Load_TriesOnce_AndCatchesCallbackExceptions()
    {
        _server.Respond("a").Respond("", "404 Missing");
        Run(Load(Address, ResType.Text, (_, _) => throw new InvalidOperationException("caller broke"), Fail));
        Run(Load(Address, ResType.Text, Succeed, Fail, progress => _calls.Add($"{progress}")));

        Assert.Contains(_game.Messages, message => message.Text.Contains($"Load onLoadSucceed error: {Address}/, EXCEPTION: caller broke"));
        Assert.Equal(["1", "failed 0"], _calls.TakeLast(2));
    }

    [Fact]
    public void Load_AcceptsEmptyBytes_ButNotEmptyBundle()
    {
        _server.Respond("");
        Run(Load(Address, ResType.Bytes, Succeed, Fail));
        Run(Load(Address, ResType.AssetBundle, Succeed, Fail));

        string closed;
        using (var closedServer = new LocalServer())
            closed = closedServer.Domain;
        Run(Load($"http://{closed}", ResType.Text, Succeed, Fail));
        Assert.Equal(["System.Byte[]", "failed 1", "failed 0"], _calls);
    }

    [Fact]
    public void DownloadHttp_SendsHeaders_AndReturnsResponseHeaders()
    {
        _server.Respond("", "500 Broken").Respond("body", headers: "ETag: 5\r\n");
        Run(DownloadHttp(
            Address + "/list", true, ["If-None-Match", "4", "Content-Type", "text/x", "X-Name", "城\r\nX-Other: 1", "odd"],
            (content, url, code, headers) => _calls.Add($"{content} {url} {code} {headers[Array.IndexOf(headers, "ETag") + 1]}"),
            Fail, maxRetryTime: 2));

        Assert.Equal([$"body {Address}/list 200 5"], _calls);
        foreach (var header in new[] { "If-None-Match: 4", "Content-Type: text/x", "X-Name: 城 X-Other: 1" })
            Assert.All(_server.Requests, request => Assert.Contains($"\r\n{header}\r\n", request));
    }

    [Fact]
    public void DownloadHttp_TimeoutCountsFromStart()
    {
        _server.Stall("half", 8);
        var task = Start(DownloadHttp(Address, false, null, null, Fail, timeOut: 3));
        RunUntil(() => _server.Requests.Length == 1);
        _game.Time.Advance(3);
        _game.Engine.RunFrame();
        _game.Engine.RunFrame();

        Assert.True(task.IsDone);
        Assert.Equal(["failed 0"], _calls);
    }

    [Fact]
    public void SyncLoad_ReturnsContent()
    {
        _server.Respond("now").Respond("", "500 Broken");

        Assert.Equal("now", SyncLoad(Address, ResType.Text, out var isSucceed, out var error));
        Assert.True(isSucceed && error == null);
        Assert.Null(SyncLoad(Address, ResType.Text, out isSucceed, out error));
        Assert.False(isSucceed);
        Assert.Contains("500", error);
    }

    [Theory]
    [InlineData("http://127.0.0.1:80/a", "127.0.0.1")]
    [InlineData("no address", "")]
    public void GetHostIP_IgnoresPortAndPath(string url, string expected) => Assert.Equal(expected, GetHostIP(url));
}
