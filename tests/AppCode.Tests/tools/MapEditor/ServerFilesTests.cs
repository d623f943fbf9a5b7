using GameEngine.SceneNS;

namespace AppCode.Tests.tools.MapEditor;

public sealed class ServerFilesTests : ProjectTest
{
    [Fact]
    public void Write_ReplacesFile_OnlyOnSuccess()
    {
        const string Name = ServerFiles.FolderFormat + "cells{0}.txt";
        var number = ServerFiles.GetFolderNumber(1, 3);
        Assert.Throws<DirectoryNotFoundException>(() => ServerFiles.Write(Name, number, static text => text.WriteLine("new")));
        ServerFiles.CreateFolder(number);
        ServerFiles.Write(Name, number, static text => text.WriteLine("州"));
        Assert.Throws<InvalidOperationException>(() => ServerFiles.Write(Name, number, static text =>
        {
            text.WriteLine("half");
            throw new InvalidOperationException();
        }));
        Assert.Equal(["州"], LinesOf(Server + "103/cells103.txt"));
        Assert.Single(Game.Messages, message => message.Text == $"生成{Server}103/cells103.txt");
    }
}
