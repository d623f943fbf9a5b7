using AppCode.Tests.wordfilter;

namespace AppCode.Tests.game;

public sealed class WordsTests : GameScriptTest
{
    public WordsTests()
    {
        FWFilterAdapterTests.ResetFilter();
        _ = new SceneObject("MonoObject");
        foreach (var name in new[] { "tcmisc", "trmisc" })
        {
            var list = File.ReadAllBytes(Repository.Find($"game/Data/{name}.assetbundle/{name}.bytes"));
            var bundle = Directory.CreateDirectory(Path.Combine(Game.Engine.Folders.Package, "Data")).FullName + $"/{name}.assetbundle";
            File.WriteAllBytes(bundle, TestBundle.Pack("Data/" + name, (name + ".bytes", list)));
        }
    }

    public override void Dispose()
    {
        base.Dispose();
        FWFilterAdapterTests.ResetFilter();
    }

    [Fact]
    public void ChatText_IsMaskedByGamesWordLists()
    {
        Run("Words = require 'Game/Words' Words.Start()");
        Game.RunFramesUntil(static () => Equals(Run("return Words.Mask 'idiot, 1234567'"), "*****, *******"));
        Assert.Equal("你是个***，**。这 this grass is green", Run("return Words.Mask '你是个混★蛋，白癡。这 this grass is green'"));

        // A capital O counts as a zero.
        Assert.Equal("*****! NOOOOOOOO, A GOOD IDIOM BLOCKED 20 ROADS", Run("return Words.Mask 'IDIOT! NOOOOOOOO, A GOOD IDIOM BLOCKED 20 ROADS'"));

        // Chinese has no space after an address, and ranges of numbers have a dash.
        Assert.Equal("请看********，三百块石头换300—400粮食——真的", Run("return Words.Mask '请看www.a.cn，三百块石头换300—400粮食——真的'"));
    }
}
