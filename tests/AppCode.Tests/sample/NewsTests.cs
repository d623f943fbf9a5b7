using LuaFramework;

namespace AppCode.Tests.sample;

public sealed class NewsTests : SampleTest
{
    /// <summary>Windows show the last hint alone.</summary>
    [Fact]
    public void RenownThatGrows_IsToldAfterWhatHasBroughtIt()
    {
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run("""
            package.loaded['UI/MainView'] = {}
            package.loaded['Net/NetMgr'] = { received = { Add = function() end } }
            package.loaded['Texts/Texts'] = function(key) return key end
            UIManager, Hints = { Hint = function(text) table.insert(Hints, text) end }, {}
            require('Game/Realm').Load()
            require('UI/News').Start()
            require('Game/Lord').Earn(70)
            UIManager.Hint 'won'
            """);
        Game.Frames(2 * 64);

        Assert.Equal("won lord.rose", Run("return table.concat(Hints, ' ')"));
    }
}
