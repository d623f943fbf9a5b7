using GameEngine.ResNS;

namespace AppCode.Tests.resources;

public sealed class HandleTests : ResTest
{
    private readonly List<string> _calls = [];

    public HandleTests()
    {
        Pack("object.assetbundle", ("Tree.object", """{ "children": [{ "name": "Leaf" }] }"""));
        Pack("picture.assetbundle", ("Sky.png", new Texture2D(4, 4).EncodePng()));
        Pack("list.assetbundle", ("a.txt", "1"), ("b/a.txt", "2"), ("c.txt", "3"),
            ("list.object", """{ "components": { "AssetList": { "list": ["a.txt", null, "c.txt"] } } }"""));
    }

    [Fact]
    public void LoadGoItem_InstantiatesObject_AndReleasesOnce()
    {
        EngineObject? copy = null;
        var handle = new LoadGoItem("object.assetbundle", result => copy = result, null, null);
        handle.StartLoad(false);
        handle.StartLoad(false);
        Until(() => copy != null);

        Assert.Equal("Tree(Clone)", copy!.Name);
        var first = copy;
        handle.StartLoad(false);
        Assert.True(first.IsDestroyed);
        Assert.Equal(1, GetRefCount("object.assetbundle"));
        handle.Dispose();
        handle.Dispose();
        handle.StartLoad(false);
        Assert.True(copy.IsDestroyed);
        Assert.Equal(0, GetRefCount("object.assetbundle"));
    }

    [Theory]
    [InlineData("picture.assetbundle", "Sky")]
    [InlineData("object.assetbundle", "")]
    public void LoadTextureItem_ReturnsOnlyTextures(string path, string name)
    {
        var handle = new LoadTextureItem(path, result => _calls.Add(result == null ? "" : result.Name), null, null);
        handle.StartLoad(false);
        Until(() => _calls.Count == 1);
        Assert.Equal(name, _calls[0]);
        handle.Dispose();
    }

    [Fact]
    public void FailedOrCanceledHandle_CanLoadAgain()
    {
        var handle = new LoadUIItem("lost.assetbundle", null, () => _calls.Add("failed"), () => _calls.Add("canceled"));
        handle.StartLoad(false);
        Until(() => _calls.Count == 1);
        handle.StartLoad(false);
        handle.Cancel();
        handle.StartLoad(false);
        handle.Dispose();
        _game.RunFrames(20);
        Assert.Equal(["failed", "canceled", "canceled"], _calls);
    }

    [Fact]
    public void DisposedHandle_ShowsNothing_WhenCancelCallbackRetries()
    {
        Pack("again.assetbundle", ("again.object", "{}"));
        LoadGoItem handle = null!;
        handle = new LoadGoItem("again.assetbundle", null, null, () => handle.StartLoad(false));
        handle.StartLoad(false);
        handle.Dispose();

        // Requests complete in order, so if the handle had started another load, it would complete before this one.
        Manager.LoadRes("again.assetbundle", _ => _calls.Add("loaded"));
        Until(() => _calls.Count > 0);
        Assert.Null(handle.GetRes());
    }

    [Fact]
    public void Instance_IsDestroyed_IfItsScriptDisposesHandle()
    {
        Pack("closing.assetbundle", ("Closing.object", """{ "components": { "CLuaComponent": { "componentName": "Closing" } } }"""));
        _game.Ended += LuaScriptMgr.SafeDestroy;
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("""
            function AddLuaComponent() end
            function CallLuaCompFunc() handle:Dispose() end
            handle = GameEngine.ResNS.LoadGoItem.New('closing.assetbundle', nil, nil, nil)
            handle:StartLoad(false)
            """);
        Manager.LoadRes("closing.assetbundle", _ => _calls.Add("loaded"));
        Until(() => _calls.Count > 0);
        Assert.Null(SceneObject.Find("Closing(Clone)"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AssetList_CanBeQueriedByName(bool isShared)
    {
        var list = new AssetLoadDict();
        AssetLoadDict.LoadHandle note = (result, param) => _calls.Add($"{result} {param}");
        if (isShared)
            list.DependLoad("list.assetbundle", note, 5);
        else
            list.Load("list.assetbundle", note, false, 5);
        Until(() => _calls.Count == 1);

        Assert.Equal("True 5", _calls[0]);
        Assert.Equal("1", list.GetAsset<TextAsset>("a")!.Text);
        Assert.Null(list.GetAsset<Texture>("a"));
        Assert.True(HasLogged("list.assetbundle AssetList idx:1 is null!"));
        var asset = list.GetAsset("c")!;
        list.Destroy();
        Assert.Null(list.GetAsset("c"));
        Assert.Equal(!isShared, asset.IsDestroyed);

        list.DependLoad("lost.assetbundle", note, 6);
        Until(() => _calls.Count == 2);
        Assert.Equal("False 6", _calls[1]);
        Manager.Clearup();
        list.DependLoad("list.assetbundle", note, 7);
        list.Destroy();
        Manager.LoadRes("list.assetbundle", _ => _calls.Add("later"));
        Until(() => _calls.Count > 2);
        Assert.Equal("later", _calls[2]);
    }

    [Fact]
    public void KeptBundle_IsClosed_WithAssetList()
    {
        var bundle = Bundle.Open(Path.Combine(Package, "list.assetbundle"))!;
        var list = new AssetLoadDict();
        list.SetRes(bundle, "list", null, needDependKeep: true, null);
        Assert.False(bundle.IsDestroyed);

        list.Destroy();
        Assert.True(bundle.IsDestroyed);
    }

    private static int GetRefCount(string path)
    {
        ResItem? item = null;
        Manager.LoadRes(path, result => item = result.item);
        item!.ReleaseRef();
        return item.refCount;
    }
}
