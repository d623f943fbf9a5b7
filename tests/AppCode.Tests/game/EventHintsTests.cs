using System.Text.Json.Nodes;
using LuaFramework;

namespace AppCode.Tests.game;

public sealed class EventHintsTests : GameScriptTest
{
    public EventHintsTests()
    {
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run("""
            package.loaded['UI/MainView'] = { isOpen = true }
            package.loaded['Net/NetMgr'] = { received = { Add = function() end } }
            package.loaded['Texts/Texts'] = function(key) return key end
            UIManager, Hints = { Hint = function(text) table.insert(Hints, text) end }, {}
            Realm = require 'Game/Realm'
            Realm.Load()
            require('UI/EventHints').Start()
            """);
    }

    /// <summary>A window shows only the latest hint, so the one about renown has to come later.</summary>
    [Fact]
    public void RenownHint_FollowsHintOfItsCause()
    {
        Run("require('Game/Lord').Earn(70) UIManager.Hint 'won'");
        Game.RunFrames(2 * 64);

        Assert.Equal("won lord.rose", Run("return table.concat(Hints, ' ')"));
    }

    [Fact]
    public void DamagedRealm_IsReportedOnce()
    {
        Game.Engine.SavedGame.Set("vorhal_realm", "7");

        Run("Realm.Load() Realm.Step(3) Realm.Step(3)");

        Assert.Equal("realm.damaged", Run("return table.concat(Hints, ' ')"));
    }

    /// <summary>JSON can't hold tables such as { [25] = true }.</summary>
    [Fact]
    public void PartThatCannotBeSaved_IsReported_AndKeepsItsLastState()
    {
        Game.Engine.SavedGame.Set("vorhal_realm", """{ "Mists": { "a": true } }""");

        Run("Realm.Load() require('Game/Mists').Save().b = { [25] = true } require('Game/Lord').Earn(7) Realm.Step(3)");
        Game.RunFrames();

        var saved = JsonNode.Parse(Game.Engine.SavedGame.GetString("vorhal_realm"))!;
        Assert.Equal(("""{"a":true}""", 7), (saved["Mists"]!.ToJsonString(), (int)saved["Lord"]!["renown"]!));
        Assert.Equal("realm.unsaved", Run("return table.concat(Hints, ' ')"));
        Assert.Contains(Game.Messages, static message => message.Kind == MessageKind.Exception && message.Text.Contains("Mists.lua"));
    }
}
