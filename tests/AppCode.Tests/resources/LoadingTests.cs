using AppCode.Tests.core.Events;
using GameEngine.ResNS;
using GameEngine.Utils;

namespace AppCode.Tests.resources;

public sealed class LoadingTests : ResTest
{
    private readonly Dictionary<string, List<string>> _dependencies = [];
    private readonly List<string> _calls = [];

    [Fact]
    public void RequestsForSamePath_ShareOneItem()
    {
        Pack("a.assetbundle");
        var items = new List<ResItem>();
        Manager.PreLoadRes("a.assetbundle");
        Manager.LoadRes("a.assetbundle", result => items.Add(result.item!));
        Manager.LoadRes("a.assetbundle", result => items.Add(result.item!), prior: LoadPriority.High);
        Until(() => items.Count == 2);

        Assert.Same(items[0], items[1]);
        Assert.Equal("a.assetbundle", ((TextAsset)items[0].res!).Text);
        Assert.Equal(2, items[0].refCount);

        var isNow = false;
        Manager.LoadRes("a.assetbundle", result => isNow = result.param is 5 && result.item == items[0], 5);
        Assert.True(isNow);

        for (var i = 0; i < 3; i++)
            Manager.ReleaseResRef("a.assetbundle");
        Assert.Equal(0, items[0].refCount);
        Manager.LoadRes("a.assetbundle", null, permanentHold: true);
        Manager.Clearup();
        Assert.NotNull(items[0].res);
        items[0].AddRef();
        Manager.DelRes("a.assetbundle");
        Assert.Null(items[0].res);
    }

    [Fact]
    public void Dependencies_LoadFirst_AndStayWhileInUse()
    {
        SetDependencies("a", "b", "c");
        SetDependencies("c", "d");
        Pack("a.assetbundle", ("a.object", """{ "components": { "AssetList": { "list": ["c:text"] } } }"""));
        Pack("b.assetbundle");
        Pack("c.assetbundle");
        Pack("d.assetbundle");
        Manager.LoadRes("c.assetbundle", Record);
        Manager.LoadRes("a.assetbundle", Record);
        Manager.LoadRes("a.assetbundle", Record);
        Until(() => _calls.Count == 3);

        Assert.Equal(["c", "a", "a"], _calls);
        var (a, b, c, d) = (RequestItem("a"), RequestItem("b"), RequestItem("c"), RequestItem("d"));
        Assert.Equal(RIContentType.RICT_AB, b.GetContentType());
        Assert.Equal("c.assetbundle", ((TextAsset)((SceneObject)a.res!).GetComponent<AssetList>()!.list[0]!).Text);

        // Each count includes the reference that the test itself has added.
        Release(b, c, d, a);
        Assert.Equal((2, 3), (a.refCount, b.refCount));
        Manager.DelRes("a.assetbundle");
        Manager.DelRes("a.assetbundle");
        Assert.Equal((0, 1, 2), (b.refCount, c.refCount, d.refCount));
        Manager.DelRes("c.assetbundle");
        Manager.DelRes(c);
        Assert.Equal(0, d.refCount);
    }

    [Fact]
    public void CircularDependencies_StillLoad()
    {
        SetDependencies("a", "b");
        SetDependencies("b", "c");
        SetDependencies("c", "a", "c");
        foreach (var name in new[] { "a", "b", "c" })
            Pack(name + ".assetbundle");
        Manager.LoadRes("c.assetbundle", Record);
        Manager.LoadRes("a.assetbundle", Record);
        Until(() => _calls.Count == 2);

        Assert.Equal(["a", "c"], _calls.Order());
        Assert.True(HasLogged("a.assetbundle and c.assetbundle depend on each other"));
    }

    [Fact]
    public void FailedDependency_FailsAllCallers_AndReleasesOthers()
    {
        SetDependencies("a", "lost", "late", "b");
        SetDependencies("top", "a");
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        Pack("late.assetbundle");
        Pack("top.assetbundle");
        Manager.LoadRes("b.assetbundle", Record);
        Until(() => _calls.Count == 1);

        Manager.LoadRes("top.assetbundle", Record);
        Manager.LoadRes("a.assetbundle", Record);
        Until(() => _calls.Count == 3);
        Assert.Equal(["b", "none", "none"], _calls);
        _game.RunFrames(20);
        Manager.LoadRes("late.assetbundle", Record);
        Until(() => _calls.Count == 4);

        Assert.Equal(1, GetRefCount("late"));
        Assert.Equal(1, GetRefCount("b"));
    }

    [Fact]
    public void AssetRequest_LoadsMainAsset_OfOpenBundle()
    {
        SetDependencies("a", "b");
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        Manager.LoadRes("a.assetbundle", Record);
        Until(() => _calls.Count == 1);
        Manager.LoadRes("b.assetbundle", Record);
        Manager.LoadRes("b.assetbundle", Record);
        Assert.Single(_calls);
        Until(() => _calls.Count == 3);

        Assert.Equal(["a", "b", "b"], _calls);
        Assert.True(HasLogged("b.assetbundle cache res need up RICType(2->4)"));
        Assert.Equal(4, GetRefCount("b"));
    }

    [Fact]
    public void Item_IsNotCleared_WhileMainAssetLoads()
    {
        Pack("a.assetbundle");
        Manager.LoadRes(LoadParam.ABLoadParam("a.assetbundle", result =>
        {
            Manager.LoadRes("a.assetbundle", Record);
            result.item!.ReleaseRef();
        }));
        Until(() => HasLogged("a.assetbundle cache res need up RICType"));
        Manager.Clearup();
        Until(() => _calls.Count == 1);

        Assert.Equal(["a"], _calls);
    }

    [Fact]
    public void Request_Waits_WhileMainAssetLoads()
    {
        SetDependencies("a", "b");
        Pack("a.assetbundle");
        Pack("b.assetbundle", ("b.txt", new string('b', 10_000_000)));
        Manager.LoadRes("a.assetbundle", Record);
        Until(() => _calls.Count == 1);
        Manager.LoadRes("b.assetbundle", Record);
        _game.RunFrames();
        Manager.LoadRes("b.assetbundle", Record);
        Until(() => _calls.Count == 3);

        Assert.DoesNotContain("none", _calls);
        Assert.Equal(4, GetRefCount("b"));
    }

    [Fact]
    public void ThrowingCallback_DoesNotStopOthers()
    {
        Pack("a.assetbundle");
        Manager.LoadRes("a.assetbundle", _ => throw new InvalidOperationException("oops"), "mine");
        Manager.LoadRes("a.assetbundle", Record);
        Until(() => _calls.Count == 1);

        Assert.Contains(Errors(), error => error.Contains("(mine) run error(oops)!"));
    }

    [Fact]
    public void CanceledCallers_AreNotCalled()
    {
        SetDependencies("a", "b");
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        Pack("c.assetbundle");
        ResManager.LoadFinished canceled = _ => _calls.Add("gone");
        Manager.LoadRes("a.assetbundle", canceled);
        Manager.LoadRes("a.assetbundle", Record);
        Manager.LoadRes("c.assetbundle", _ => Assert.Equal(1, Manager.CancelLoadRes("c.assetbundle", canceled)));
        Manager.LoadRes("c.assetbundle", canceled);
        Manager.LoadRes("c.assetbundle", Record);
        Assert.Equal(0, Manager.CancelLoadResOnWaitTask("a.assetbundle", canceled));
        Assert.Equal(1, Manager.CancelLoadRes("a.assetbundle", canceled));
        Assert.Equal(0, Manager.CancelLoadRes("a.assetbundle", canceled));
        Until(() => _calls.Count == 2);
        _game.RunFrames(5);

        Assert.Equal(["a", "c"], _calls.Order());
    }

    [Fact]
    public void CallerCanceledDuringFailureCallback_IsNotCalled()
    {
        SetDependencies("a", "b");
        ResManager.LoadFinished canceled = _ => _calls.Add("gone");
        Manager.LoadRes("a.assetbundle", _ => _calls.Add($"{Manager.CancelLoadRes("b.assetbundle", canceled)}"));
        Manager.LoadRes("b.assetbundle", canceled);
        Until(() => _calls.Count > 0);

        Assert.Equal(["1"], _calls);
    }

    [Fact]
    public void CancelLoadRes_FindsRequests_MadeBeforeAndAfterDependencyLoad()
    {
        SetDependencies("a", "b");
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        ResManager.LoadFinished canceled = _ => _calls.Add("gone");
        Manager.LoadRes("b.assetbundle", canceled);
        Manager.LoadRes("a.assetbundle", Record);
        Manager.LoadRes("b.assetbundle", canceled);
        Assert.Equal(2, Manager.CancelLoadRes("b.assetbundle", canceled));
        Until(() => _calls.Count == 1);
        _game.RunFrames(5);

        Assert.Equal(["a"], _calls);
    }

    [Fact]
    public void ClearingCache_DuringLoad_LeavesNoBrokenItem()
    {
        SetDependencies("a", "b");
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        Manager.LoadRes("b.assetbundle", Record);
        Until(() => _calls.Count == 1);
        Manager.LoadRes("a.assetbundle", Record);
        _game.Engine.World.ActiveScene.RootObjects[0].GetComponent<Component>()!.StartCoroutine(Manager.RealClearAll());
        Until(() => _calls.Count == 2);
        Manager.LoadRes("a.assetbundle", Record);
        Until(() => _calls.Count == 3);

        Assert.Equal(["b", "none", "a"], _calls);
    }

    [Theory]
    [InlineData("b")]
    [InlineData]
    public void UncachedItem_IsClosed_WhenUnreferenced(params string[] others)
    {
        if (others.Length > 0)
            SetDependencies("a", others);
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        ResItem? loadedItem = null;
        Manager.LoadRes(new LoadParam("a.assetbundle", result => (loadedItem = result.item)!.ReleaseRef(), needCache: false));
        Until(() => loadedItem != null);

        _game.RunFrames(2);
        Assert.Null(loadedItem!.content);
    }

    [Theory]
    [InlineData("b")]
    [InlineData]
    public void ItemDeletedByFirstCaller_StillReachesNextOne(params string[] others)
    {
        if (others.Length > 0)
            SetDependencies("a", others);
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        ResItem? item = null;
        var counts = new List<int>();
        for (var i = 0; i < 2; i++)
        {
            Manager.LoadRes("a.assetbundle", result =>
            {
                Record(result);
                counts.Add(result.item!.refCount);
                Manager.DelRes(item = result.item!);
            });
        }

        Until(() => _calls.Count == 2);
        Assert.Equal(["a", "a"], _calls);
        Assert.Equal([1, 1], counts);
        Assert.Null(item!.content);
    }

    [Fact]
    public void ClearRes_RemovesUnusedItems_AndNotifiesScripts()
    {
        var listener = new FakeLuaFunction();
        EventDispatcher.AddEventLuaListener("UNLOAD_RES", listener);
        Pack("a.assetbundle");
        ResItem? item = null;
        Manager.LoadRes("a.assetbundle", result => (item = result.item)!.ReleaseRef());
        Until(() => item != null);

        Manager.ClearRes();
        Assert.Null(item!.res);
        Until(() => listener.Calls.Count == 1);
        EventDispatcher.RemoveAllEventLuaListener();
    }

    [Fact]
    public void TextLoads_KeepNoReferences()
    {
        Pack("a.assetbundle", ("a.txt", "text"));
        Manager.LoadResString("a.assetbundle", _calls.Add);
        Manager.LoadResBytes("a.assetbundle", bytes => _calls.Add($"{bytes.Length}"));
        Until(() => _calls.Count == 2);

        Assert.Equal(["text", "4"], _calls);
        Manager.LoadRes("a.assetbundle", Record);
        Assert.Equal(1, GetRefCount("a"));
    }

    [Fact]
    public void FailedTextLoad_LogsMissingFile()
    {
        Manager.LoadResString("lost.assetbundle", _calls.Add);
        Until(() => HasLogged("run error(there is no text resource lost.assetbundle)!"));
        Assert.Empty(_calls);
    }

    [Fact]
    public void DirectLoads_ReturnAssetOrBundle_AndLogFailures()
    {
        Pack("x/a.assetbundle", ("first.txt", "first"), ("a.txt", "main"));
        Manager.SimLoadRes("x/a.assetbundle", (asset, param) => _calls.Add($"{((TextAsset)asset!).Text} {param}"), 5);
        Manager.SimLoadAB("x/a.assetbundle", loaded => _calls.Add(((Bundle)loaded!).AssetNames[0]));
        Manager.SimLoadAB("x/a.assetbundle", (asset, ab) => _calls.Add($"{asset!.Name} {ab!.AssetNames.Count}"));
        Manager.SimLoadRes("lost.assetbundle", asset => _calls.Add($"{asset}"));
        var wait = Manager.SimLoadRes("../../a.assetbundle", asset => _calls.Add($"{asset}"));
        Until(() => _calls.Count == 5);

        Assert.True(wait.IsDone);
        Assert.Equal(["", "", "a 2", "first.txt", "main 5"], _calls.Order(StringComparer.Ordinal));
        Assert.True(HasLogged("SimLoadRes lost.assetbundle failed, ab == null"));
        Assert.True(HasLogged("uwr load ../../a.assetbundle error: the path leaves the resource folder"));
    }

    [Fact]
    public void MultiLoads_KeepOrderOfPaths()
    {
        Pack("a.assetbundle");
        Pack("b.assetbundle");
        string[] paths = ["a.assetbundle", "lost.assetbundle", "b.assetbundle"];
        var results = new List<EngineObject?[]>();
        new ResMultiLoadCon(paths, results.Add, null).BeginLoad();
        new ResMultiLoadSeq(paths, results.Add, (_, path) => _calls.Add((string)path!)).BeginLoad();
        Until(() => results.Count == 2);

        Assert.Equal(paths, _calls);
        Assert.All(results, assets => Assert.Equal(["a", null, "b"], assets.Select(asset => asset == null ? null : asset.Name)));
    }

    private void SetDependencies(string path, params string[] others)
    {
        _dependencies[path + ".assetbundle"] = [.. others.Select(other => other + ".assetbundle")];
        Manager.resDepender.SetDependInfo(_dependencies);
    }

    private void Record(LoadResult result) => _calls.Add(result.item?.res switch
    {
        TextAsset text => text.Text.Split('.')[0],
        EngineObject other => other.Name,
        _ => "none",
    });

    /// <summary>Requests a cached item, which adds a reference.</summary>
    private static ResItem RequestItem(string path)
    {
        ResItem? item = null;
        Manager.LoadRes(LoadParam.ABLoadParam(path + ".assetbundle", result => item = result.item));
        return item!;
    }

    private static int GetRefCount(string path)
    {
        var item = RequestItem(path);
        item.ReleaseRef();
        return item.refCount;
    }

    private static void Release(params ResItem[] items)
    {
        foreach (var item in items)
            item.ReleaseRef();
    }
}
