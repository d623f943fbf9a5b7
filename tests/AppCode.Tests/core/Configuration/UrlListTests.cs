using System.Text;
using Plugins.Common;

namespace AppCode.Tests.core.Configuration;

public sealed class UrlListTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void LoadConfig_FillsPlaceholdersInUrls()
    {
        var list = UrlList.Parse(Encoding.UTF8.GetBytes("\uFEFF" + """
            { "updateUrl": "http://a/{1}/{{0}}", "updatePacakgeUrl": "http://a/{0}/{1}", "forceUpdateUrl": "http://a", "useLuajit": true }
            """));
        list.LoadConfig("""{ "Default": 6104, "9.0.0": "7", "useLuajit": "0" }""");
        Assert.Equal(("http://a/7/{0}", "http://a/{1}/7"), (list.updateUrl, list.updatePacakgeUrl));
        Assert.Equal("9.0.0.7", Global.GameVersion);
        Assert.False(list.useLuajit);

        list.ReplaceUrl("http://a", "http://b");
        Assert.Equal(("http://b/7/{0}", "http://a"), (list.updateUrl, list.forceUpdateUrl));
        list.LoadConfig("""{ "Default": "6104" }""");
        Assert.Equal("http://a/6104/{0}", list.updateUrl);
    }

    [Fact]
    public void LoadUpdateConfig_ReplacesUrlsOfThisPackage()
    {
        var list = new UrlList { updateUrl = "http://a", forceUpdateUrl = "http://a" };
        list.LoadUpdateConfig("""
            { "other": { "updateUrl": "b" }, "game.vorhal.client": { "updateUrl": "c", "updatePackageUrl": "d", "more": 1 } }
            """);
        Assert.Equal(("c", "d", "http://a"), (list.updateUrl, list.updatePacakgeUrl, list.forceUpdateUrl));

        list.LoadUpdateConfig("""{ "game.vorhal.client": { "forceUpdateUrl": "e" } }""");
        Assert.Equal(("c", "e"), (list.updateUrl, list.forceUpdateUrl));
    }

    [Theory]
    [InlineData("<html>")]
    [InlineData("[]")]
    [InlineData("""{ "1.0.0": "5" }""")]
    [InlineData("""{ "Default": "5", "preView": [{ "osType": "Android" }] }""")]
    public void LoadConfig_Throws_WhenTextIsInvalid(string text) =>
        Assert.ThrowsAny<Exception>(() => new UrlList().LoadConfig(text));

    [Theory]
    [InlineData("Android", "3", "shop", "none", true)]
    [InlineData("Android", "3", "none", "17", true)]
    [InlineData("ndroid", "3", "shop", "17", false)]
    [InlineData("Android", "4", "shop", "17", false)]
    [InlineData("Android", "3", "none", "none", false)]
    public void PreviewPackage_MatchesByTagOrId(string os, string game, string tag, string id, bool isPreview)
    {
        var list = new UrlList();
        list.LoadConfig("""
            {
              "Default": "5",
              "preView": [{ "osType": "Android12", "gameId": "3", "platformTag": "shop", "platformId": 17, "gameKey": "k", "version": "1" }]
            }
            """);
        Assert.Equal(isPreview, list.IsPreviewPackage(os, game, tag, "k", "1", id));
    }

    [Theory]
    [InlineData("a.test|b.test", "http://b.test/f", true)]
    [InlineData("a.test|b.a.test", "http://b.a.test/f", true)]
    [InlineData("a.test|b.test|c.test", "http://a.test/f", false)]
    [InlineData("|b.test", "http://a.test/f", false)]
    [InlineData("a.test|", "http://a.test/f", false)]
    public void BackupDomain_RequiresMainAndBackupNames(string pair, string url, bool isUsed)
    {
        const string Configuration = """{ "Default": "5" }""";
        var list = new UrlList { useBackup = pair, updateUrl = "http://a.test/f" };
        list.LoadConfig(Configuration);
        Assert.Equal(url, list.GetBackupCDNUrl("http://a.test/f"));
        Assert.Equal(url, list.GetBackupCDNUrl(url));
        Assert.Equal(isUsed, list.NeedUseBackupCDN());

        for (var i = 0; i < 5; i++)
            list.AddBackupCDNCount();
        list.LoadConfig(Configuration);
        Assert.Equal(url, list.updateUrl);
        Assert.Equal((4, true, false), (list.m_UseBackupCount, list.IsCurrentBackupCDN(), list.NeedCheckBackupCDN()));
    }
}
