using GameEngine.ResNS;

namespace AppCode.Tests.resources;

public sealed class RestartTests : ResTest
{
    [Fact]
    public void Restarts_LeakNoResources()
    {
        Pack("a.assetbundle");
        Pack("b.assetbundle", ("b.object", """{ "components": { "AssetList": { "list": ["a:text"] } } }"""));
        Manager.resDepender.SetDependInfo(new() { ["b.assetbundle"] = ["a.assetbundle"] });
        var references = new List<WeakReference>();
        for (var i = 0; i < 20; i++)
            RunOnce(references);
        _game.RunFrames(2);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();

        Assert.Equal(60, references.Count);
        Assert.DoesNotContain(references, static reference => reference.IsAlive);
    }

    [Fact]
    public void RestartDuringLoading_ClosesResources_AndSkipsCallbacks()
    {
        foreach (var path in new[] { "a.assetbundle", "b.assetbundle", "c.assetbundle" })
            Pack(path, ("long.txt", new string('a', 10_000_000)), ("a.scene", "[]"));
        var calls = 0;
        EndWhile(() => Manager.LoadRes("a.assetbundle", _ => calls++));
        EndWhile(() => Manager.SimLoadRes("b.assetbundle", _ => calls++));

        // The bundle is already open, so this only loads its main asset.
        var isOpen = false;
        Manager.LoadRes(LoadParam.ABLoadParam("c.assetbundle", _ => isOpen = true));
        Until(() => isOpen);
        EndWhile(() => Manager.LoadRes("c.assetbundle", _ => calls++));

        void EndWhile(Action load)
        {
            calls = 0;
            load();
            _game.RunFrames();
            Until(() => OpenScenes() == 1 || calls == 1);
            var before = calls;
            Manager.EndSession();
            Clear();
            Assert.Equal((before, 0), (calls, OpenScenes()));
        }

        int OpenScenes() => _game.Engine.World.SceneSources.Count;
    }

    /// <summary>Runs a script that loads a screen, adds a listener to it, and keeps references to everything.</summary>
    private void RunOnce(List<WeakReference> references)
    {
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("""
            Screen = GameEngine.ResNS.LoadGoItem.New('b.assetbundle', function(copy)
              Copy = copy
              Copy:AddComponent(Platform.Button).OnClick:AddListener(function() return Screen, Copy end)
            end, nil, nil)
            Screen:StartLoad(true)
            """);
        Until(() => LuaScriptMgr.Instance.DoString("return Copy")[0] != null);
        foreach (var loaded in LuaScriptMgr.Instance.DoString("return Screen, Copy, Screen:GetRes()"))
            references.Add(new WeakReference(loaded));
        SceneObject.Find("b(Clone)")!.DestroyNow();
        LuaScriptMgr.SafeDestroy();

        Clear();
    }

    private void Clear()
    {
        var isClear = false;
        GameEngine.Utils.CoroutineMgr.instance.StartCorountine(Steps());
        Until(() => isClear);

        System.Collections.IEnumerator Steps()
        {
            yield return Manager.RealClearup();
            yield return Manager.RealClearAll();
            isClear = true;
        }
    }
}
