namespace AppCode.Tests.resources;

public sealed class RestartTests : ResTest
{
    [Fact]
    public void RunsOfTheGame_LeaveNothingInMemory()
    {
        Pack("a.assetbundle");
        Pack("b.assetbundle", ("b.object", """{ "components": { "AssetList": { "list": ["a:text"] } } }"""));
        Manager.resDepender.SetDependInfo(new() { ["b.assetbundle"] = ["a.assetbundle"] });
        var seen = new List<WeakReference>();
        for (var i = 0; i < 20; i++)
            RunOnce(seen);
        _game.Frames(2);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();

        Assert.Equal(60, seen.Count);
        Assert.DoesNotContain(seen, held => held.IsAlive);
    }

    /// <summary>A script loads a screen, listens to it and keeps all until the end.</summary>
    private void RunOnce(List<WeakReference> seen)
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
        foreach (var held in LuaScriptMgr.Instance.DoString("return Screen, Copy, Screen:GetRes()"))
            seen.Add(new WeakReference(held));
        SceneObject.Find("b(Clone)")!.DestroyNow();
        LuaScriptMgr.SafeDestroy();

        var isClear = false;
        GameEngine.Utils.CoroutineMgr.instance.StartCorountine(Clear());
        Until(() => isClear);

        System.Collections.IEnumerator Clear()
        {
            yield return Manager.RealClearup();
            yield return Manager.RealClearAll();
            isClear = true;
        }
    }
}
