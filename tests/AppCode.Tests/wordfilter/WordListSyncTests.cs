using System.Text;
using WordFilter;

namespace AppCode.Tests.wordfilter;

public sealed class WordListSyncTests : IDisposable
{
    private const string Key = "Data/tcmisc.dat";

    private readonly TestGame _game = new();
    private readonly ListServer _server = new();
    private readonly string _cached;

    public WordListSyncTests()
    {
        _ = new SceneObject("MonoObject");
        _cached = Path.Combine(_game.Engine.Folders.Persistent, "res", Key);
        FWFilterAdapterTests.ResetFilter();
        Pack("tcmisc", "packaged");
        Pack("trmisc", "packagedregex");
    }

    public void Dispose()
    {
        FWFilterAdapterTests.ResetFilter();
        _server.Dispose();
        _game.Dispose();
    }

    [Fact]
    public void FirstStart_DownloadsAndCachesList_AndNextStartUsesIt()
    {
        _server.Body = ListServer.Encrypt("one\r\n\r\n  two　\n");
        _server.ETag = "\"v1\"";

        Assert.Equal("one", Synchronize("one two packaged"));
        Assert.Equal("two", FWFilterAdapter.IsForbidden("two packaged", false, null));
        Assert.Null(FWFilterAdapter.IsForbidden("packaged", false, null));
        Assert.Equal("regex7", FWFilterAdapter.IsForbidden("a regex7", true, null));
        Assert.Equal(_server.Body, File.ReadAllBytes(_cached));
        Assert.Equal("\"v1\"", _game.Engine.Settings.GetString(Key));

        FWFilterAdapterTests.ResetFilter();
        _server.Status = 304;
        Assert.Equal("two", Synchronize("two"));
        Assert.Equal(new[] { "", "\"v1\"" }, _server.ReceivedETags);
        Assert.Contains(_game.Messages, message =>
            message.Text.EndsWith("[FWFilter] filter file is the latest version, need not to download", StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("login page")]
    [InlineData("cut body")]
    [InlineData("empty body")]
    [InlineData("server error")]
    [InlineData("no server")]
    public void InvalidResponse_KeepsCachedList(string fault)
    {
        var good = ListServer.Encrypt("good");
        Directory.CreateDirectory(Path.GetDirectoryName(_cached)!);
        File.WriteAllBytes(_cached, good);
        _game.Engine.Settings.Set(Key, "old");
        _server.ETag = "new";
        _server.Body = fault switch
        {
            "login page" => Encoding.UTF8.GetBytes("<html>Welcome to this hotel</html>".PadRight(48)),
            "empty body" => [],
            _ => ListServer.Encrypt("other"),
        };
        _server.CutsBody = fault == "cut body";
        _server.Status = fault == "server error" ? 500 : 200;
        if (fault == "no server")
            _server.Dispose();

        Assert.Equal("good", Synchronize("other good"));
        Assert.Equal(good, File.ReadAllBytes(_cached));
        Assert.Equal("old", _game.Engine.Settings.GetString(Key));
    }

    [Fact]
    public void UnwritableCache_KeepsOldETag_ButNewListIsUsed()
    {
        Directory.CreateDirectory(_cached);
        _server.Body = ListServer.Encrypt("fresh");
        _server.ETag = "new";

        Assert.Equal("fresh", Synchronize("fresh"));
        Assert.Equal("", _game.Engine.Settings.GetString(Key));
    }

    [Fact]
    public void CacheWithOtherSecret_IsDownloadedAgain()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(_cached)!);
        File.WriteAllBytes(_cached, new byte[32]);
        _game.Engine.Settings.Set(Key, "old");
        _server.Status = 500;

        Assert.Equal("packaged", Synchronize("packaged"));
        Assert.All(_server.ReceivedETags, match => Assert.Equal("", match));
        Assert.Equal(ListServer.Encrypt("packaged"), File.ReadAllBytes(_cached));
        Assert.Equal("", _game.Engine.Settings.GetString(Key));
    }

    [Fact]
    public void MissingLists_AreDownloaded_DespiteStoredETag()
    {
        Directory.Delete(Path.Combine(_game.Engine.Folders.Package, "Data"), true);
        _game.Engine.Settings.Set(Key, "old");
        _server.Body = ListServer.Encrypt("fresh");

        Assert.Equal("fresh", Synchronize("fresh"));
        Assert.Equal(new[] { "" }, _server.ReceivedETags);
    }

    /// <summary>Scripts can pass an empty text or nil if there is no address.</summary>
    [Theory]
    [InlineData("", false)]
    [InlineData(null, true)]
    public void PackagedList_IsUsed_WithoutServer(string? address, bool isCached)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(_cached)!);
        if (isCached)
            File.WriteAllBytes(_cached, ListServer.Encrypt("former"));

        FWFilterAdapter.Init(false, false, false, false, 0, null);
        FWFilterAdapter.StartSyncHttpData(address, address, ListServer.Secret);
        _game.RunFramesUntil(static () => FWFilterAdapter.IsForbidden("packaged", false, null) != null);
        Assert.Equal(isCached, File.Exists(_cached));
    }

    [Fact]
    public void CachedList_IsUsed_WithoutServerAndPackagedList()
    {
        Directory.Delete(Path.Combine(_game.Engine.Folders.Package, "Data"), true);
        Directory.CreateDirectory(Path.GetDirectoryName(_cached)!);
        File.WriteAllBytes(_cached, ListServer.Encrypt("former"));

        FWFilterAdapter.Init(false, false, false, false, 0, null);
        FWFilterAdapter.StartSyncHttpData("", "", ListServer.Secret);
        _game.RunFramesUntil(static () => FWFilterAdapter.IsForbidden("former", false, null) != null);
    }

    /// <summary>After a restart, the game loads the list again, but the filter still exists.</summary>
    [Fact]
    public void ReloadedPatterns_AreNotDuplicated()
    {
        FWFilterAdapter.Init(false, false, false, false, 0, null);
        foreach (var last in new[] { "c", "d" })
        {
            Pack("trmisc", "a\nb.\n" + last);
            FWFilterAdapter.StartSyncHttpData("", "", ListServer.Secret);
            _game.RunFramesUntil(() => FWFilterAdapter.IsRegicesMatched(last));
        }

        // A second "a" would have priority over the match of "b.", and split it.
        Assert.Equal("x{x}", FWFilterAdapter.ReplaceForbidden("xba", null, "{x}", true, null));
    }

    [Fact]
    public void Sync_Completes_AfterRestart()
    {
        _server.Body = ListServer.Encrypt("fresh");
        SceneObject.Find("MonoObject")!.DestroyNow();

        Assert.Equal("fresh", Synchronize("fresh"));
    }

    /// <summary>Downloads the lists for a new filter, and returns what it finds in a message.</summary>
    private string? Synchronize(string text)
    {
        FWFilterAdapter.Init(false, false, false, false, 0, null);
        FWFilterAdapter.StartSyncHttpData(_server.Address + "filter", _server.Address + "regex", ListServer.Secret);
        _game.RunFramesUntil(
            () => FWFilterAdapter.IsRegicesMatched("regex7 packagedregex") && FWFilterAdapter.IsForbidden(text, false, null) != null, speed: 0);
        return FWFilterAdapter.IsForbidden(text, false, null);
    }

    private void Pack(string name, string words)
    {
        var path = Path.Combine(_game.Engine.Folders.Package, "Data", name + ".assetbundle");
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, TestBundle.Pack("Data/" + name, (name + ".bytes", ListServer.Encrypt(words))));
    }
}
