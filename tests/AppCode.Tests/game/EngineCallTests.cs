using GameEngine.Dev;
using GameEngine.SceneNS;
using LuaFramework;

namespace AppCode.Tests.game;

/// <summary>Script functions that the engine calls by name, with the arguments that it passes.</summary>
public sealed class EngineCallTests : GameScriptTest
{
    public EngineCallTests()
    {
        new SceneObject("launcher").AddComponent<LuaManager>().InitLua();
        Run("require 'GameScript/MainLua' Realm = require 'Game/Realm' Realm.Load()");
    }

    [Fact]
    public void PausingOrQuitting_SavesRealm()
    {
        Call("MainLua.OnApplicationFocus", false);
        Call("MainLua.OnApplicationPause", false);
        Assert.Equal("", Game.Engine.SavedGame.GetString("vorhal_realm"));

        Call("MainLua.OnApplicationPause", true);
        Assert.NotEqual("", Game.Engine.SavedGame.GetString("vorhal_realm"));

        Game.Engine.SavedGame.Set("vorhal_realm", "");
        Call("MainLua.OnDestroy");
        Assert.NotEqual("", Game.Engine.SavedGame.GetString("vorhal_realm"));
        Assert.False(GridScene.instance.is_open);
    }

    [Fact]
    public void RemoveRequired_ReloadsModule()
    {
        Run("Before = require 'Tables/NewsTable'");

        Call("MainLua.RemoveRequired", "Tables/NewsTable");

        Assert.Equal(true, Run("return require 'Tables/NewsTable' ~= Before"));
    }

    [Fact]
    public void HandleNativeCall_NotifiesListener()
    {
        Run("NativeInterface.listeners.battery = function(values) Level = values.level end");

        var proxy = NativeProxy.Init(new SceneObject("MonoObject"));
        proxy.HandleNativeCall("""{ "event": "battery", "level": 7 }""");
        proxy.HandleNativeCall("""{ "event": "unheard" }""");

        Assert.Equal(7d, Run("return Level"));
    }

    [Fact]
    public void LuaComponent_AnimatesObject_OnlyWhileEnabled()
    {
        var lamp = new SceneObject("lamp");
        lamp.Transform.LocalScale = new Vector3(2);
        lamp.SetActive(false);
        var component = lamp.AddComponent<CLuaComponent>();
        component.componentName = "Breathing";
        component.args.Add(new LuaArgData { type = LuaArgType.Float, fValue = 0.5f });

        lamp.SetActive(true);
        Game.RunFrames(10);
        var scale = lamp.Transform.LocalScale;
        Assert.InRange(scale.X, 2.2f, 3);

        component.Enabled = false;
        Game.RunFrames(10);
        Assert.Equal(scale, lamp.Transform.LocalScale);

        lamp.DestroyNow();
        Game.RunFrames();
        Assert.DoesNotContain(Game.Messages, static message => message.Kind is MessageKind.Error or MessageKind.Exception);
    }

    [Fact]
    public void LuaComponent_ReceivesArgumentsAfterEmptyObjects()
    {
        Run("package.loaded['Components/Sign'] = { New = function(_, _, _, text) Said = text end }");
        var sign = new SceneObject("sign");
        sign.SetActive(false);
        var component = sign.AddComponent<CLuaComponent>();
        component.componentName = "Sign";
        var empty = new LuaArgData { type = LuaArgType.SceneObject };
        component.args.AddRange([empty, empty, new LuaArgData { type = LuaArgType.String, sValue = "inn" }]);

        sign.SetActive(true);

        Assert.Equal("inn", Run("return Said"));
    }

    [Fact]
    public void AnimationEvents_PlayEffectsAndCallScripts()
    {
        var sign = new SceneObject("sign");
        Run("UIManager.Hint = function(text) Said = text end");

        Call("UIManager.PlayUIEffectOnce", sign, "Pulse", 0.2f, 1f);
        Run("require('UI/Tween').Step(0.2)");
        Call("UIManager.UICallFunc", sign, "Hint", "settings.title", "", "", 1f);

        Assert.InRange(sign.Transform.LocalScale.X, 1.05f, 1.2f);
        Assert.Equal("Settings", Run("return Said"));
    }

    [Fact]
    public void MapCallbacks_AcceptViewAndReturnBuildings()
    {
        Call("GridSceneLegionMgr.UpdateRenderView", 10, 20, 50, 80);

        Assert.Equal(-1d, Call("GridSceneMgr.GetRCItemUID", 648, 747)![0]);
    }

    private static object?[]? Call(string function, params ReadOnlySpan<object?> args) =>
        LuaScriptMgr.Instance.CallLuaFunction(function, args);
}
