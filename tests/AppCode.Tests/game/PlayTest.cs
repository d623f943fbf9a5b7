using GameEngine.ResNS;
using GameEngine.SceneNS;
using GameEngine.Utils;
using LuaFramework;
using Plugins.Base;
using Plugins.Utils;
using Test;

namespace AppCode.Tests.game;

/// <summary>Base of tests that play the game with the mouse, on its own screens and a small map with two cities.</summary>
/// <remarks>Textures, fonts and models are missing.</remarks>
public abstract class PlayTest : GameScriptTest
{
    // The player's city, and another one in the same row of cells.
    protected const int Home = 31;
    protected const int Other = 32;
    protected const int Row = 100;
    protected const int HomeColumn = 100;
    protected const int OtherColumn = 120;

    private const int MapSize = 200;

    protected PlayTest()
    {
        Package["BaseData_GMapNPCCity.lua"] = $$"""
            BaseData_GMapNPCCity = { Config = {
              [{{Home}}] = { city_name = 'Vorhal', state_id = 4, city_lv = 3, row = {{Row}}, col = {{HomeColumn}} },
              [{{Other}}] = { city_name = 'Heathwick', state_id = 7, city_lv = 3, row = {{Row}}, col = {{OtherColumn}} },
            } }
            """;

        // Both values are global, so restore them. Opening a map changes the first one, and the log would report all missing files.
        var (cells, levels) = (GridSceneDefine.SCENE_WH_SIZE, BaseLogger.currentLogLevels);
        Game.Ended += () => (GridSceneDefine.SCENE_WH_SIZE, BaseLogger.currentLogLevels) = (cells, levels);
        BaseLogger.currentLogLevels = 0;
        ScreenResizeHelper.Init();
        ResManagerConfig.SetUrlPrefix("");
        ResManagerConfig.basePath = "";
        Game.Engine.World.SceneSources.Add(Bundle.Open(PackFolder("Scenes", "*.scene"))!);
        Game.Engine.World.LoadScene("LaunchAndroid");
        Game.RunFrames();
        var client = new SceneObject("MonoObject");
        client.AddComponent<TouchGestures>();
        client.AddComponent<LuaManager>().InitLua();
        client.AddComponent<Loading>();
        CameraUtils.InitCamera();
        UpdateBindMgr.initMgr(false);
        Run("""
            require 'GameScript/MainLua'
            for _, name in ipairs { 'City', 'Letters', 'Lords', 'Quests', 'Realm', 'Stores' } do _G[name] = require('Game/' .. name) end
            Realm.Load()
            Frame.Update:Add(function(_, seconds) UIManager.Step(seconds) end)
            """);
    }

    private static string GameFolder => Repository.Find("game");

    public override void Dispose()
    {
        Run("MainLua.OnDestroy()");
        base.Dispose();
    }

    /// <summary>Loads screens from back to front. Scripts can then use them by name.</summary>
    protected void Load(params ReadOnlySpan<string> screens)
    {
        foreach (var folder in Directory.GetDirectories(GameFolder + "/UI/Module", "*.assetbundle", SearchOption.AllDirectories))
            PackFolder(Path.ChangeExtension(Path.GetRelativePath(GameFolder, folder), null), "*.object");
        foreach (var screen in screens)
            Run($"{screen} = require 'UI/{screen}'");
        Run($"Thread.Start(function() UIManager.Load {{ {string.Join(", ", screens)} }} AreLoaded = true end)");
        RunUntil("AreLoaded");
    }

    /// <summary>Opens a window and waits for the end of its animation.</summary>
    protected void Open(string screen)
    {
        Run($"UIManager.Open({screen})");
        Game.RunFrames(64);
    }

    /// <summary>Shows the map at the player's city, without armies.</summary>
    protected void OpenMap()
    {
        var map = new GridSceneData();
        map.InitDefault(MapSize);
        foreach (var (id, column) in ((int, int)[])[(Home, HomeColumn), (Other, OtherColumn)])
        {
            var cell = GridSceneDefine.GetDataIDByRC(Row, column);
            map.grid_rc_npccity_dic[GridSceneDefine.CalcObjRC(cell)] = new() { [cell] = id };
        }

        foreach (var (part, name) in ((int, string)[])[(0, "Render"), (1, "Logic"), (2, "Res")])
            Pack("Data/GridScene/GridSceneParamData_" + name, ("map.bytes", map.WriteFullData(part)));
        Pack("Data/GridScene/GridSceneParamData_Template", ("templates.bytes", new GridTemplateDataMgr().WriteFullData()));
        Run("""
            require('GridScene/MapArmies').Open = function(done) done() end
            require('UI/WorldMap').Open(function() IsMapShown = true end)
            """);
        RunUntil("IsMapShown");
    }

    protected static bool IsTrue(string condition) => Run("return " + condition) is not (null or false);

    protected void RunUntil(string condition) => Game.RunFramesUntil(() => IsTrue(condition), speed: 8);

    protected static Vector2 PositionOf(string element)
    {
        var ui = UIOperateMgr.GetInstance();
        var position = ui.UICamera!.WorldToScreenPoint(ui.GetUIRelPosFromCenter(ui.MFind(element)!.SceneObject, 0.5f, 0.5f));
        return new Vector2(position.X, position.Y);
    }

    protected static string TextOf(string element) =>
        UIOperateMgr.GetInstance().MFind(element)!.SceneObject.GetComponent<Text>()!.Content;

    protected void Click(string element) => Click(PositionOf(element));

    protected void Click(Vector2 position) => Drag(position, position);

    protected void Drag(Vector2 from, Vector2 to)
    {
        Game.Send(sink => sink.OnPointerMoved(from), static sink => sink.OnPointerButtonChanged(0, true));
        Game.Send(sink => sink.OnPointerMoved(to));
        Game.Send(static sink => sink.OnPointerButtonChanged(0, false));
    }

    /// <summary>Writes a bundle into the package, and returns its path.</summary>
    protected string Pack(string name, params (string Name, object Content)[] files)
    {
        var file = Path.Combine(Game.Engine.Folders.Package, name + ".assetbundle");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, TestBundle.Pack(name, files));
        return file;
    }

    private string PackFolder(string name, string files) => Pack(name,
        [.. Directory.GetFiles($"{GameFolder}/{name}.assetbundle", files).Select(static file => (Path.GetFileName(file), (object)File.ReadAllBytes(file)))]);

    private sealed class Loading : Component, IStep
    {
        void IStep.Step(in FrameTime time) => ResManager.Instance.Update();
    }
}
