using System.Text;
using GameEngine.UpdateSys;

namespace AppCode.Tests.resources;

public sealed class VersionListTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("a,md5,3", "（属性数不足4）：a,md5,3")]
    [InlineData("a", "（没有【,】分隔符）：a")]
    [InlineData("a,md5,many,1", "（文件大小格式出错a,md5,many,1)")]
    [InlineData("a,md5,3,new", "（文件版本格式出错a,md5,3,new)")]
    [InlineData("#pkg,a.zip,1,2,3", "（属性数不足4）：pkg,a.zip,1,2,3")]
    [InlineData("#version,5", "（属性数不足4）：#version,5")]
    public void InvalidLine_IsSkippedAndLogged(string line, string message)
    {
        var data = GameVersionEntryUtils.LoadVersionsInfoFromStr($"#version,4,0,0\n{line}\nb,md5,1,2");
        Assert.Equal(["b"], data.resVerDict.Keys);
        Assert.Empty(data.pkgVerDict);
        Assert.Equal(line.StartsWith("#v"), data.majorVer == null);
        Assert.Contains(message, Assert.Single(_game.Messages).Text);
    }

    [Fact]
    public void VersionList_RoundTrips()
    {
        const string List = "#version,4,0,0\n#config,a:1,b,c:2:3\n#pkg,p.zip,9,2\nx/é,md5,1,2,12,3,4\ny,,5,6,word\n";
        var first = GameVersionEntryUtils.LoadVersionsInfoFromStr(List.Replace("\n", "\r\n\n"));
        var text = new StringBuilder();
        GameVersionEntryUtils.WriteList(first, text);
        var second = GameVersionEntryUtils.LoadVersionsInfoFromStr(text.ToString());

        Assert.Equal("4", second.majorVer!.version);
        Assert.Equal("1", second.config.GetValue("a"));
        Assert.Null(second.config.GetValue("c"));
        Assert.Equal(2, second.pkgVerDict["p.zip"].byteSize);
        var entry = second.resVerDict["x/é"];
        Assert.Equal(("md5", 1, 2, 12, 3, 4), (entry.version, entry.byteSize, entry.svnVersion, entry.resType, entry.targetlangType, entry.curlangType));
        Assert.Equal(("", 1), (second.resVerDict["y"].version, second.resVerDict["y"].resType));
    }
}
