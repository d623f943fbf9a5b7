using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

public sealed class GridObjLoadItemTests : MapTest
{
    private readonly List<GridObjLoadItem> _items = [];

    [Fact]
    public void ItemsOfSameBundle_ShareOneLoad()
    {
        Load("a", sub: 2);
        Load("b", sub: 5);
        Load("gone", sub: 1).Dispose();
        Load("c", sub: 1, season: 1);
        _game.RunFramesUntil(() => _events.Count == 3);
        Assert.Equal(["a 2_0(Clone)", "b 1_0(Clone)", "c 1_0(Clone)"], _events.Order());

        // A loaded object is available immediately, and is removed with its item.
        Load("d", sub: 5);
        Assert.Equal("d 1_0(Clone)", _events[^1]);
        Assert.True(HasLogged("未获取到obj92_0_0 5_0,使用默认资源代替"));
        _items[^1].StartLoad();     // replaces its first copy
        foreach (var item in _items)
            item.Dispose();
        Assert.Null(SceneObject.Find("1_0(Clone)"));
    }

    [Fact]
    public void ItemsWithMissingBundle_Fail_AndCanRetry()
    {
        Load("a", sub: 1, type: GridSceneDefine.MAIN_TYPE_ROAD);
        Load("b", sub: 2, type: GridSceneDefine.MAIN_TYPE_ROAD);
        _game.RunFramesUntil(() => _events.Count == 2);
        Assert.Equal(["a failed", "b failed"], _events);
        Load("c", sub: 1, type: 1234);
        Assert.Equal("c failed", _events[^1]);

        PackObjects("road_spring");
        _items[0].StartLoad();
        _game.RunFramesUntil(() => _events[^1] == "a 1_0(Clone)");
    }

    [Fact]
    public void Object_IsDestroyed_IfItsScriptDisposesItem()
    {
        Pack("scene/GridScene/asset_package/asset_river.assetbundle",
            ("1_0.object", """{ "components": { "CLuaComponent": { "componentName": "Closing" } } }"""),
            ("list.object", """{ "components": { "AssetList": { "list": ["1_0"] } } }"""));
        _game.Ended += LuaScriptMgr.SafeDestroy;
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString($"""
            function AddLuaComponent() end
            function CallLuaCompFunc() item:Dispose() end
            item = GameEngine.SceneNS.GridObjLoadItem.New({GridSceneDefine.MAIN_TYPE_RIVER}, 1, 0, 0, false, nil, nil)
            item:StartLoad()
            """);
        Load("next", sub: 1, type: GridSceneDefine.MAIN_TYPE_RIVER);
        _game.RunFramesUntil(() => _events.Count > 0);
        _items[0].Dispose();
        Assert.Null(SceneObject.Find("1_0(Clone)"));
    }

    private GridObjLoadItem Load(string name, int sub, int season = 0, int type = GridSceneDefine.MAIN_TYPE_TREE)
    {
        var item = new GridObjLoadItem(
            type, sub, 0, season, false, copy => _events.Add($"{name} {copy!.Name}"), () => _events.Add(name + " failed"));
        _items.Add(item);
        item.StartLoad();
        return item;
    }
}
