using GameEngine.CharaSLG;
using GameEngine.ResNS;

namespace AppCode.Tests.armies;

public sealed class BossModelTests : BossTest
{
    private static SLGBossModelPool Pool => SLGBossModelPool.Instance;

    private static RenderInfo BearRenderInfo => RenderInfoHelper.GenRenderInfo(Bear, 0, 0);

    [Fact]
    public void PooledModel_IsResetBeforeReuse()
    {
        var (army, unit) = AddBoss(1);
        var model = ModelOf(unit)!;
        var skin = model.Transform.Find("skin")!.GetComponent<MeshRenderer>()!;
        Assert.Same(skin.SharedMaterials[0], skin.SharedMaterials[1]);
        Assert.NotSame(skin.SharedMaterial, model.Transform.Find("sfx/spark")!.GetComponent<MeshRenderer>()!.SharedMaterial);

        army.SetFlash(new Color(0.5f, 0, 0), 2, 0);
        army.BeginAlphaFade(1, 1, 0);
        Seconds(0.5f);
        Assert.InRange(Value(skin, "_Alpha"), 0.4f, 0.6f);
        Assert.Equal((1, 0.5f, 3000), (Value(skin, "_RimIntensity"), Value(skin, "_RimColor"), skin.SharedMaterial!.RenderQueue));
        Assert.Equal(-5, Value(skin, "_LightDir"));
        Seconds(0.6f);
        Assert.Equal((0, 3001), (Value(skin, "_Alpha"), skin.SharedMaterial.RenderQueue));

        Armies.RemoveForce(1);
        Assert.False(model.ActiveInHierarchy);
        var second = (CharaSLGBossForce)Armies.AddBossForce(2, Bear, 0, 0)!;
        Assert.Same(model, ModelOf(CharaSLGBossMgr.Instance.GetUnit(200)!));
        Assert.Equal((1, 0, 2), (Value(skin, "_Alpha"), Value(skin, "_RimIntensity"), Value(skin, "_RimFalloff")));
        Assert.Equal(-1, skin.SharedMaterial.RenderQueue);
        Assert.True(model.ActiveInHierarchy);
        second.SetFlash(Color.Black, 0.2f, 0);
        Seconds(0.3f);
        Assert.Equal(0, Value(skin, "_RimIntensity"));
        second.showBroken(true, "");
        Assert.False(skin.SceneObject.ActiveSelf);

        // Scripts call this after a change of the model, since its shadow needs the direction of the light.
        second.changeExtID(2);
        second.SetShadowDepthUpdate(true);
        unit = CharaSLGBossMgr.Instance.GetUnit(200)!;
        Until(() => ModelOf(unit) != null && ModelOf(unit) != model);
        Seconds(0.2f);
        Assert.Equal(-5, Value(ModelOf(unit)!.Transform.Find("skin")!.GetComponent<MeshRenderer>()!, "_LightDir"));
    }

    [Fact]
    public void PooledModel_IsReusable_AfterItsScreenWasDestroyed()
    {
        var screen = new SceneObject("screen");
        Armies.AddDummpBossForce(Bear, 0, 0, screen, "");
        Until(() => screen.Transform.GetChild(0).ChildCount == 2);
        screen.DestroyNow();
        Seconds(0.2f);

        var (_, unit) = AddBoss(1);
        Seconds(0.2f);
        Assert.True(ModelOf(unit)!.ActiveInHierarchy);

        // Only the new boss and this request hold a reference to the shadow.
        ResItem? shadow = null;
        Manager.LoadRes("Model/Shadow/Yingzi_01.assetbundle", result => shadow = result.item);
        Until(() => shadow != null);
        Assert.Equal(2, shadow!.refCount);
        Assert.DoesNotContain(_game.Messages, static message => message.Kind == MessageKind.Exception);
    }

    [Fact]
    public void PrewarmModel_LoadsOnce_AndCallsAllCallbacks()
    {
        var received = new List<object?>();
        Pool.PrewarmModel(BearRenderInfo, result => received.Add(result.param), LoadPriority.Low, "a");
        Pool.PrewarmModel(BearRenderInfo, result => received.Add(result.param), LoadPriority.Low, "b");
        Until(() => received.Count > 0);
        Assert.Equal(["a", "a"], received);
        Pool.PrewarmModel(BearRenderInfo, result => received.Add(result.param), LoadPriority.Low, "c");
        Assert.Equal("c", received[^1]);

        // The pool keeps the model for one more battle.
        Pool.BattleCnt++;
        Pool.ReleaseUnuseRes();
        Assert.True(Pool.isModelExsit(BearRenderInfo));
        Pool.BattleCnt += 2;
        Pool.ReleaseUnuseRes();
        Assert.False(Pool.isModelExsit(BearRenderInfo));

        // Clearing the pool drops pending callbacks.
        Pool.PrewarmModel(BearRenderInfo, result => received.Add(result.param), LoadPriority.Low, "d");
        Pool.clearPool();
        Pool.PrewarmModel(BearRenderInfo, result => received.Add(result.param), LoadPriority.Low, "e");
        Until(() => received.Count > 3);
        Assert.Equal(["a", "a", "c", "e"], received);
        Pool.clearPool();
        Assert.False(Pool.isModelExsit(BearRenderInfo));
        _game.RunFrames();
        Assert.Equal(0, SceneObject.Find("BossModelPool")!.Transform.ChildCount);

        // Only this request holds a reference to the model.
        ResItem? model = null;
        Manager.LoadRes(BearRenderInfo.model, result => model = result.item);
        Until(() => model != null);
        Assert.Equal(1, model!.refCount);
    }

    [Fact]
    public void PrewarmModel_CanBeRetried_AfterFailure()
    {
        var missing = RenderInfoHelper.GenRenderInfo(555, 0, 0);
        for (var tries = 1; tries <= 2; tries++)
        {
            Pool.PrewarmModel(missing, _ => Assert.Fail("There is no such model."), LoadPriority.High, null);
            Until(() => _game.Messages.Count(message => message.Text.Contains("模型加载错误:" + missing.model)) == tries);
        }
    }

    [Fact]
    public void ShadowPools_IgnoreDestroyedShadows()
    {
        Armies.AddDummpBossForce(Bear, 0, 0, null, "");
        AddSoldiers(1);
        Pool.collectShadow(null);
        SLGUnitModelPool.Instance.collectShadow("Yingzi_01", null);
        var shadow = new SceneObject("shadow");
        Pool.collectShadow(shadow);
        Assert.Same(shadow, Pool.getShadow());
        SLGUnitModelPool.Instance.clearPool();
    }

    private static float Value(Renderer renderer, string name) => renderer.SharedMaterial!.Properties.GetFloat(Shader.PropertyId(name));
}
