using Plugins.Common;
using static Plugins.Utils.WWWHelper;

namespace AppCode.Tests.core.Http;

public sealed class DownloadTests : WebTest
{
    [Fact]
    public void Download_UsesBackupDomain_AfterTwoFailures()
    {
        using var backup = new LocalServer();
        _server.Respond("", "500 Broken", "X-Server: main\r\n");
        backup.Respond("", "503 Busy");
        DriverConfig.urlList = new UrlList { useBackup = $"{_server.Domain}|{backup.Domain}", baseUrl = Address };

        Run(Download(
            Address + "/file", ResType.Text, Succeed, Fail, maxRetryTime: 1,
            mainCDNDomainFailed: report => _calls.Add("main " + report), backupCDNDomainFailed: report => _calls.Add("backup " + report)));
        RunUntil(() => _calls.Count == 3);

        Assert.Equal(["/file", "/file"], RequestedPaths());
        Assert.Equal(2, backup.Requests.Length);
        Assert.Equal(1, DriverConfig.urlList.m_UseBackupCount);
        _calls.Sort(StringComparer.Ordinal);
        Assert.StartsWith($"backup url: http://{backup.Domain}/file\nip: 127.0.0.1\nerror: HTTP/1.1 503 Busy\n", _calls[0]);
        Assert.Equal("failed 0", _calls[1]);
        Assert.Contains("\nX-Server: main\n", _calls[2]);
    }

    [Fact]
    public void Download_KeepsRequestedRetryCount_WithoutDomainCheck()
    {
        _server.Respond("", "500 Broken");
        DriverConfig.urlList = new UrlList { useBackup = $"{_server.Domain}|nowhere", m_UseBackupCount = 3 };

        Run(Download(
            Address, ResType.Text, Succeed, Fail, maxRetryTime: 2,
            mainCDNDomainFailed: _ => _calls.Add("main"), backupCDNDomainFailed: _ => _calls.Add("backup")));
        RunUntil(() => _calls.Count == 2);
        Assert.Equal(["backup", "failed 0"], _calls.Order());
        Assert.Equal(2, _server.Requests.Length);

        DriverConfig.urlList = null;
        Run(Download(Address, ResType.Text, Succeed, Fail));
        Assert.Equal(2, _calls.Count);
    }

    [Fact]
    public void Download_RetriesTruncatedBody_AfterInterval()
    {
        _server.Truncate("half", 8).Respond("whole");
        var task = Start(Download(Address, ResType.Text, Succeed, Fail, maxRetryTime: 2, retryInterval: 0.5f));
        RunUntil(() => _game.Messages.Any(message => message.Text.Contains("Download wait begin")));
        for (var i = 0; i < 10; i++)
            _game.Engine.RunFrame();
        Assert.Single(_server.Requests);

        _game.Time.Advance(0.5);
        RunUntil(task);
        Assert.Equal(["whole"], _calls);
    }

    [Fact]
    public void Download_TimesOut_OnlyWithoutProgress()
    {
        var progress = 0f;
        var rest = new TaskCompletionSource<string>();
        _server.Stall("half", 8, rest.Task);
        var task = Start(Download(Address, ResType.Text, Succeed, Fail, value => progress = value, maxRetryTime: 1, timeOut: 3));
        _game.Time.Advance(2);
        RunUntil(() => progress == 0.5f);
        _game.Engine.RunFrame();
        _game.Time.Advance(2);
        _game.Engine.RunFrame();
        Assert.False(task.IsDone);
        rest.SetResult("full");
        RunUntil(task);
        Assert.Equal(["halffull"], _calls);
    }

    [Fact]
    public void Download_Fails_WhenServerDoesNotRespond()
    {
        _server.Stall("", 8);
        var task = Start(Download(Address, ResType.Text, Succeed, Fail, maxRetryTime: 1, timeOut: 3));
        RunUntil(() => _server.Requests.Length == 1);
        _game.Time.Advance(3);
        _game.Engine.RunFrame();

        Assert.Equal(["failed 0"], _calls);
        Assert.Contains(_game.Messages, message => message.Text.Contains($"[1]: download timeout ({Address}), 3"));
    }

    [Fact]
    public void Download_CancelsStalledAttempt_BeforeRetrying()
    {
        _server.Stall("", 8).Respond("x");
        HttpRequest request = null!;
        Start(Download(
            Address, ResType.Text, Succeed, maxRetryTime: 2, timeOut: 3, retryInterval: 5,
            customRequestDelegate: () => request = HttpRequest.Get(Address)));
        RunUntil(() => _server.Requests.Length == 1);
        _game.Time.Advance(3);

        RunUntil(() => request.IsDone);
        Assert.Single(_server.Requests);
    }

    [Fact]
    public void NullUrl_ReportsFailure()
    {
        Run(Download(null!, ResType.Text, Succeed, Fail, maxRetryTime: 1));
        Run(DownloadURFile(null!, "7", ResType.Text, Succeed, Fail));
        Run(DownloadHttp(null!, true, onLoadFailed: Fail));

        Assert.Equal(["failed 0", "failed 2", "failed 0"], _calls);
    }

    [Theory]
    [InlineData("/a b/é?q=1", "/a%20b/%C3%A9?q=1")]
    [InlineData("/a%20b%zz", "/a%20b%25zz")]
    public void Url_IsEscapedOnce(string path, string expected)
    {
        _server.Respond("x");
        Run(Download(Address + path, ResType.Text, Succeed, Fail, maxRetryTime: 1));

        Assert.Equal([expected], RequestedPaths());
    }

    [Fact]
    public void RandomVersion_IsAppendedToUrl()
    {
        _server.Respond("x");
        Run(Download(Address + "/f?a=1", ResType.Text, Succeed, maxRetryTime: 1, isAppendRandomVer: true));
        Run(DownloadURFile(Address + "/{0}", "7", ResType.Text, Succeed));
        Run(DownloadURFile(Address + "/{1}", "7", ResType.Text, Succeed, (url, error, kind) => _calls.Add($"{url} {error} {kind}")));

        Assert.Matches(@"^/f\?a=1\?v=1777863721000\d{6}$", RequestedPaths()[0]);
        Assert.Equal("/7", RequestedPaths()[1]);
        Assert.Equal(["x", "x", $"{Address}/{{1}}  2"], _calls);
    }
}
