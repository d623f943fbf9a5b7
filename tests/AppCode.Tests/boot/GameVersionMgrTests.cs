using GameEngine.UpdateSys;

namespace AppCode.Tests.boot;

public sealed class GameVersionMgrTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly GameVersionMgr _versions = GameVersionMgr.Instance;

    public void Dispose()
    {
        _versions.InitLocalVersion("");
        _versions.InitLoadVersion("");
        _versions.MarkLoadDone();
        _game.Dispose();
    }

    [Fact]
    public void Lookups_AnswerFromTheListsOnceTheyAreLoaded()
    {
        _versions.InitLoadVersion("#version,5,0,0\r\na.assetbundle,abc,12,34,22\r\nbad,line\nb,def,x,1");
        Assert.False(_versions.GetServerResVT("a.assetbundle", out _, out _));
        _versions.MarkLoadDone();

        Assert.True(_versions.GetServerResVVT("a.assetbundle", out var version, out var number, out var type));
        Assert.Equal(("abc", 34, 22, 12), (version, number, type, _versions.GetServerResByte("a.assetbundle")));
        Assert.False(_versions.GetServerResVVT("b", out version, out number, out type));
        Assert.Equal(("", -1, 0, -1), (version, number, type, _versions.GetServerResByte("b")));
        Assert.Contains("（属性数不足4）：bad,line", _game.Messages[0].Text);
        Assert.Contains("（文件大小格式出错b,def,x,1)", _game.Messages[1].Text);
    }

    [Fact]
    public void FetchedFiles_AreSavedOnceAfterAWhile()
    {
        _versions.InitLoadVersion("a,abc,12,34,1,2,0");
        _versions.MarkUpdated("a");
        _versions.MarkUpdated("unknown");
        for (var i = 0; i < 29; i++)
            _versions.Update(10);
        Assert.False(File.Exists(GameVersionMgr.GetLocalVersionFilePath()));
        _versions.Update(10);

        Assert.Equal("a,abc,12,34,1,2,2", File.ReadAllText(GameVersionMgr.GetLocalVersionFilePath()));
        Assert.True(_versions.GetLocalResVV("a", out var version, out var number));
        Assert.Equal(("abc", 34), (version, number));
    }
}
