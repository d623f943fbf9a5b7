using GameEngine.ResNS;
using GameEngine.Utils;

namespace AppCode.Tests.resources;

public sealed class ResFileHelperTests : IDisposable
{
    private readonly TestGame _game = new();
    private ResFileHelper _files;

    public ResFileHelperTests() => _files = Open();

    private string Folder => Path.Combine(_game.Engine.Folders.TemporaryCache, "pictures");

    private string Index => Path.Combine(Folder, "info", "info.dat");

    public void Dispose() => _game.Dispose();

    [Fact]
    public void FullCache_RemovesLeastRecentlyUsedFile()
    {
        Add("A", "B", "C");
        Assert.Equal([2], _files.GetFileContent("A"));
        Add("D");

        Assert.Null(_files.GetFileContent("B"));
        _files.UpdateFileInfo("C");
        _game.Time.Advance(31);
        TimeHelper.Update();
        _files.Update();
        Assert.Equal("\u0003\0\0\0\u0001A\u0001D\u0001C", File.ReadAllText(Index));
        _files.DelFileContent("C");
        Assert.Null(_files.GetFileContent("C"));
        _files.Clean();
        Assert.Equal([0, 0, 0, 0], File.ReadAllBytes(Index));
        Assert.Empty(Directory.GetFiles(Folder));
    }

    [Fact]
    public void Startup_RebuildsIndexFromFolder_WhenIndexIsDamaged()
    {
        File.WriteAllBytes(Path.Combine(Folder, "left"), [7]);
        Directory.CreateDirectory(Path.GetDirectoryName(Index)!);
        File.WriteAllText(Index, "\u0009\0\0\0\u0004gone\u0004left");
        _files = Open();

        Assert.Equal([7], _files.GetFileContent("left"));
        Assert.Equal("\u0001\0\0\0\u0004left", File.ReadAllText(Index));
        Assert.Contains(_game.Messages, message => message.Text.Contains("ResFileInfo failed ("));
    }

    [Fact]
    public void PathsOutsideFolder_AreRejected()
    {
        Assert.False(_files.AddFileContent("../out", [1]));
        Assert.Null(_files.GetFileContent("/etc/hostname"));
        Assert.False(File.Exists(Path.Combine(Folder, "..", "out")));
    }

    private ResFileHelper Open() => new(Folder, 3, "info", "info.dat");

    private void Add(params string[] names)
    {
        foreach (var name in names)
            Assert.True(_files.AddFileContent(name, [2]));
    }
}
