using System.Collections;
using GameEngine.ResNS;
using Plugins.Base;

namespace AppCode.Tests.resources;

public sealed class SharedResourceTests : ResTest
{
    private const string View = "UI/Module/LoadingView/LoadingView.assetbundle";

    private readonly UIResLoadMgr _shared = UIResLoadMgr.Instance;

    public override void Dispose()
    {
        ShaderMgr.instance.Destroy();
        base.Dispose();
    }

    [Fact]
    public void PrepareLoadView_ReplacesPreviousView()
    {
        var top = new SceneObject("UIRoot");
        foreach (var name in new[] { "Canvas", "TopView" })
        {
            var child = new SceneObject(name);
            child.Transform.SetParent(top.Transform);
            top = child;
        }

        Pack(View, ("LoadingView.object", """{ "components": { "UIRect": {} } }"""));
        var calls = 0;
        Run(_shared.IEPrepareLoadView(View, () => calls++));
        var first = _shared.loadViewGO!;
        Run(_shared.IEPrepareLoadView(View, () => throw new InvalidOperationException("oops")));
        Run(_shared.IEPrepareLoadView("lost.assetbundle", () => calls++));

        Assert.True(first.IsDestroyed);
        Assert.Same(_shared.loadViewGO!.Transform, top.Transform.Find("LoadingView"));
        Assert.Equal((1, 1), (calls, top.Transform.ChildCount));
        Assert.True(HasLogged("UIResLoadMgr PrepareLoadView onLoadViewLoaded Error (oops)"));
    }

    [Fact]
    public void Font_IsLoadedOnce_AndCanBeMissing()
    {
        Pack("Font/none.assetbundle");
        Run(_shared.IEPrepareFont("Font/none.assetbundle"));
        Assert.Null(_shared.font);
        Assert.NotNull(_shared.fontAB);
        Run(_shared.IEPrepareFont2("lost.assetbundle"));
        Assert.True(HasLogged("Font2 load error, all text will not display"));

        var second = _shared.IEPrepareFont("lost.assetbundle");
        var font = _shared.font = Font.Default;
        Run(second);
        Assert.Same(font, _shared.font);
        Assert.False(HasLogged("Font load error"));
        _shared.font = null;
    }

    [Fact]
    public void FindShader_ReturnsShaderByName_OrDefault()
    {
        Assert.Null(Find("Game/Water"));
        Assert.True(HasLogged("找不到shader：Game/Water，默认的shader也找不到：V3/V3-ObjFog"));

        Pack("shader/AllShader.assetbundle", ("Game/Water.shader", ""), ("V3/V3-ObjFog.shader", ""), ("SLGShaderVariants.variants", "[]"));
        Pack("shader/ShaderList.assetbundle", ("ShaderList.object",
            """{ "components": { "AssetList": { "list": ["shader/AllShader:Game/Water", "shader/AllShader:V3/V3-ObjFog"] } } }"""));
        Assert.Equal("Game/Water", Find("Game/Water")!.Name);
        Assert.Equal("V3/V3-ObjFog", ShaderMgr.instance.FindShader("Game/Fire")!.Name);
        Assert.Equal("Lit", ShaderMgr.instance.FindShader("Lit")!.Name);
    }

    private Shader? Find(string name)
    {
        var calls = 0;
        ShaderMgr.instance.InitShaders(() => calls++);
        Until(() => calls > 0);
        return ShaderMgr.instance.FindShader(name);
    }

    private void Run(IEnumerator steps)
    {
        var coroutine = BaseCoroutineHelper.Instance.StartCoroutine(steps);
        Until(() => coroutine.IsDone);
    }
}
