using GameEngine.Utils;
using Plugins.Utils;

namespace AppCode.Tests.core.Paths;

public sealed class PathsTests : IDisposable
{
    private readonly TestGame _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void GetWWWResPath_PrefersDownloadedFile()
    {
        var folders = _game.Engine.Folders;
        Assert.Equal($"{folders.Package}/a/b.assetbundle", PathHelper.GetWWWResPath("a/b.assetbundle"));

        FileUtils.CreateTxtFile(PathHelper.GetPDResPath("a/b.assetbundle"), "");
        Assert.Equal($"file://{folders.Persistent}/res/a/b.assetbundle", PathHelper.GetWWWResPath("a/b.assetbundle"));
        Assert.Equal($"file://{folders.Persistent}/res/a/b.assetbundle", PathUtils.ToABResFilePathForWWW("a/b.assetbundle"));
    }

    [Theory]
    [InlineData("x/assets/resources/ui/icon.assetbundle", "ui/icon")]
    [InlineData("ui/icon", "ui/icon")]
    public void ToResFilePathForResources_RemovesFolderAndSuffix(string path, string expected) =>
        Assert.Equal(expected, PathUtils.ToResFilePathForResources(path));
}
