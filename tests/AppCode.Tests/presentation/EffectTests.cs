using AppCode.Tests.resources;
using GameEngine.EffectNS;
using GameEngine.ResNS;
using GameEngine.Utils;
using LuaInterface;

namespace AppCode.Tests.presentation;

public sealed class EffectTests : ResTest
{
    private const string Smoke = "Effect/common/smoke.assetbundle";

    public EffectTests()
    {
        Pack(Smoke, ("smoke.object", """{ "children": [{ "name": "H" }, { "name": "M" }, { "name": "L" }] }"""));
        Pack("Effect/common/spark.assetbundle",
            ("Spark.material", """{ "shader": "Particles/Blended" }"""),
            ("spark.object", """{ "children": [{ "components": { "ParticleSystem": { "sharedMaterial": "Spark" } } }] }"""));
        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        Effect.globalDetailLevel = 0;
    }

    private static EffectMgr Effects => EffectMgr.instance;

    public override void Dispose()
    {
        SetLanguage(LanguageDefine.LanguageType.CHN, null);
        base.Dispose();
    }

    [Fact]
    public void Effect_IsShownEndedAndReused()
    {
        Effect? loadedEffect = null;
        var effect = Effects.AddEffectWithCallFunc(
            EFF_MGR_TYPE.UI, EffectResType.Common, "smoke", 1, detailLevel: 2, func: loaded => loadedEffect = loaded)!;
        Assert.Equal(11, effect.uniID);
        _game.RunFramesUntil(() => loadedEffect != null);
        _game.RunFrames(2);
        var copy = effect.Transform.GetChild(0);
        Assert.Equal([false, true, true], ActiveParts(copy));

        _game.RunFrames(80);
        Assert.Null(Effects.GetEffect(11));
        Assert.Equal("EffectPool", copy.Parent!.Name);

        // The next effect gets the pooled copy immediately. All of its parts are visible, even if the previous owner had hidden some.
        var next = Effects.AddEffect(EFF_MGR_TYPE.MiniBattle, EffectResType.Common, "smoke")!;
        Assert.Same(copy, next.Transform.GetChild(0));
        Assert.Equal(Layers.IndexOf(LayerType.MODEL_LAYER), copy.SceneObject.Layer);
        _game.RunFrames(2);
        Assert.Equal([true, true, true], ActiveParts(copy));
    }

    [Fact]
    public void MountedEffect_FollowsTarget_AndEndsWithIt()
    {
        var target = new SceneObject("cart");
        var effect = Effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "")!;
        effect.mountEffectTran(target.Transform, true, false, Vector3.UnitY);
        target.Transform.Position = new Vector3(5, 0, 0);
        _game.RunFrames(20);
        Assert.Equal(new Vector3(5, 1, 0), effect.Transform.Position);
        target.SetActive(false);
        _game.RunFrames(20);
        Assert.Equal(-10000, effect.Transform.Position.X);
        target.Destroy();
        _game.RunFrames(2);
        Assert.True(effect.is_dispose);
    }

    [Fact]
    public void MountedEffect_CanMoveToAnotherObject()
    {
        var (cart, ship) = (new SceneObject("cart"), new SceneObject("ship"));
        var effect = Effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "")!;
        effect.mountEffectTran(cart.Transform, true, true, Vector3.Zero).mountToParent(ship.Transform);
        cart.Destroy();
        _game.RunFrames(2);
        Assert.False(effect.is_dispose);
    }

    [Fact]
    public void EffectDirection_UsesLastRequest()
    {
        var isLoaded = false;
        var effect = Effects.AddEffectWithCallFunc(EFF_MGR_TYPE.Common, EffectResType.Common, "smoke", func: loaded =>
        {
            loaded.setEffectForward(Vector3.UnitX);
            isLoaded = true;
        })!;
        effect.setEffectForward(-Vector3.UnitX);
        _game.RunFramesUntil(() => isLoaded);
        _game.RunFrames(2);
        Assert.InRange(effect.Transform.Forward.X, 0.99f, 1.01f);

        End(effect);
        effect = Effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "smoke")!;
        effect.setEffectForward(Vector3.UnitX);
        effect.setRotation(Quaternion.Identity);
        _game.RunFrames(2);
        Assert.InRange(effect.Transform.Forward.Z, 0.99f, 1.01f);
    }

    /// <summary>Scripts don't know whether the asset of a new effect is in the pool or still has to be loaded.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void NewEffect_AppliesSettings_WhetherPooledOrLoaded(bool isInPool)
    {
        if (isInPool)
            End(Show("spark"));
        var effect = Effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "spark")!;
        var cart = new SceneObject("cart").Transform;
        cart.EulerAngles = new Vector3(0, 40, 0);
        effect.beginAlphaChage(0, 1, 0.5f);
        effect.setEffectColor(new Color(1, 0, 0));
        effect.setEffectForward(Vector3.UnitX);
        effect.setParticleScale(2, 2, 2);
        effect.mountToParent(cart);
        _game.RunFramesUntil(() => effect.Transform.ChildCount > 0);
        _game.RunFrames(2);

        Assert.Equal(new Vector4(1, 0, 0, 0.5f), TintOf(RendererOf(effect)));
        Assert.InRange(Vector3.Distance(Vector3.UnitX, effect.Transform.Forward), 0, 0.001f);
        Assert.InRange(Vector3.Distance(new Vector3(2), effect.Transform.LocalScale), 0, 0.001f);
        Assert.Same(cart, effect.Transform.Parent);
        effect.SetEffectVisible(false);
        Assert.False(effect.Transform.GetChild(0).SceneObject.ActiveSelf);
        effect.setParticleScale(3, 3, 3);
        Assert.InRange(Vector3.Distance(new Vector3(3), effect.Transform.LocalScale), 0, 0.001f);
    }

    [Fact]
    public void Trail_IsEnabled_AfterEffectWasHiddenEarly()
    {
        Pack("Effect/common/comet.assetbundle",
            ("comet.object", """{ "children": [{ "components": { "TrailRenderer": { "lifetime": 0.5 } } }] }"""));
        var effect = Show("comet");
        var trail = effect.SceneObject.GetInChildren<TrailRenderer>(includeInactive: true)!;
        Assert.False(trail.Enabled);
        effect.SceneObject.SetActive(false);
        effect.SceneObject.SetActive(true);
        Assert.True(trail.Enabled);

        trail = Show("comet").SceneObject.GetInChildren<TrailRenderer>(includeInactive: true)!;
        _game.RunFrames(40);
        Assert.True(trail.Enabled);
    }

    [Fact]
    public void Trail_StaysShort_WhenFollowedObjectReappears()
    {
        Pack("Effect/common/comet.assetbundle", ("comet.object", """{ "components": { "TrailRenderer": {} } }"""));
        var army = new SceneObject("army");
        var effect = Show("comet").mountEffectTran(army.Transform, true, false, Vector3.Zero);
        var trail = effect.SceneObject.GetInChildren<TrailRenderer>()!;
        trail.Enabled = true;
        foreach (var isVisible in new[] { true, false, true })
        {
            army.SetActive(isVisible);
            _game.RunFrames(20);
            Assert.InRange(trail.WorldBounds.Extents.X, 0, 2);
        }
    }

    [Fact]
    public void PooledEffect_HasOriginalAppearance()
    {
        var effect = Show("spark");
        var renderer = RendererOf(effect);
        effect.beginAlphaChage(0, 1, 0);
        effect.SceneObject.AddComponent<CanvasDepth>().SetLayerAndOrder(SortingLayers.Default, 3001, isUI: false);
        renderer.Material!.MainTexture = new Texture2D(1, 1);
        End(effect);

        Assert.Same(renderer, RendererOf(Show("spark")));
        Assert.Equal((Vector4.One, null, 0), (TintOf(renderer), renderer.SharedMaterial!.MainTexture, renderer.SortingOrder));
    }

    [Fact]
    public void EffectComponent_CanPlayAndEndEffects_InItsCallbacks()
    {
        var (effect, other) = (Show("smoke"), Show("spark"));
        var part = effect.Transform.GetChild(0).SceneObject.AddComponent<ScriptedComponent>();
        Effect? next = null;
        part.WhenDisabled = () =>
        {
            Effects.RemoveAllEffect();
            next = Effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "smoke");
        };
        Effects.RemoveEffect(effect);
        Effects.RemoveEffect(other);
        _game.RunFrames(20);
        Assert.Equal(1, next!.Transform.ChildCount);

        End(next);
        next = Effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "smoke")!;
        part.WhenEnabled = () => next.dispose();
        _game.RunFrames(2);
        Assert.True(next.is_dispose);
        Assert.DoesNotContain(_game.Messages, static message => message.Kind == MessageKind.Exception);
    }

    [Fact]
    public void EndedEffect_IsReportedToScripts_AndCannotEndOthers()
    {
        LuaScriptMgr.Instance.Start(null);
        LuaScriptMgr.Instance.DoString("Old = GameEngine.EffectNS.EffectMgr.instance:AddEffect(1, 0, nil) Old:dispose()");
        for (var i = 0; i < 3; i++)
        {
            _game.RunFrames();
            LuaState.Current!.ReleaseUnusedHandles();
            GC.Collect();
        }

        // Another effect gets the same id.
        Effects.GetUniqueIDHelper().AddUniqueID(9999);
        var next = Effects.AddEffect(EFF_MGR_TYPE.UI, EffectResType.Common, "")!;
        Assert.Equal([true, (double)next.uniID], LuaScriptMgr.Instance.DoString("""
            GameEngine.EffectNS.EffectMgr.instance:RemoveEffect(Old)
            return Old.is_dispose, Old.uniID
            """));
        _game.RunFrames(2);
        Assert.Same(next, Effects.GetEffect(next.uniID));
        Assert.False(HasLogged("Effect/common/"));
        LuaScriptMgr.SafeDestroy();
    }

    [Fact]
    public void LuaLoadEvent_NotifiesAllListeners()
    {
        LuaScriptMgr.Instance.Start(null);
        Assert.Equal([21.0], LuaScriptMgr.Instance.DoString("""
            local effects, sum = GameEngine.EffectNS.EffectMgr.instance, 0
            local function listen(effect) sum = sum + effect.size end
            effects:add_lua_load_event(listen)
            effects:add_lua_load_event(function() sum = sum + 10 end)
            effects:OnLuaEffectLoadCompleted({ size = 1 })
            effects:remove_lua_load_event(listen)
            effects:OnLuaEffectLoadCompleted({ size = 1 })
            return sum
            """));
        LuaScriptMgr.SafeDestroy();
    }

    [Fact]
    public void Effect_FadesOverTime_AndScalesUpFromZero()
    {
        var effect = Show("spark");
        var renderer = RendererOf(effect);
        effect.beginAlphaChage(0.5f, 1, 0);
        _game.RunFrames(15);
        Assert.InRange(TintOf(renderer).W, 0.4f, 0.6f);
        _game.RunFrames(18);
        Assert.Equal(new Vector4(1, 1, 1, 0), TintOf(renderer));
        effect.endAlphaChange();
        Assert.Equal(Vector4.One, TintOf(renderer));

        effect.setParticleScale(0, 0, 0);
        effect.setParticleScale(1, 2, 1);
        Assert.InRange((effect.Transform.LocalScale - new Vector3(1, 2, 1)).Length(), 0, 0.001f);
    }

    [Fact]
    public void LanguageChange_LoadsLocalizedEffects()
    {
        Pack("location_ENG/Effect/common/smoke_location_ENG.assetbundle", ("smoke.object", """{ "name": "english", "children": [{}] }"""));
        Assert.Equal("smoke", ShowSmoke());

        SetLanguage(LanguageDefine.LanguageType.ENG, static _ => true);
        Assert.Equal("english", ShowSmoke());

        SetLanguage(LanguageDefine.LanguageType.CHN, null);
        Assert.Equal("smoke", ShowSmoke());
        EffectObjPool.Instance.clearPool();
        Assert.Equal(1, GetItem(Smoke).refCount);

        string ShowSmoke()
        {
            var effect = Show("smoke");
            var name = effect.Transform.GetChild(0).Name.Replace("(Clone)", "");
            End(effect);
            return name;
        }
    }

    [Fact]
    public void PrewarmedEffect_IsAvailableImmediately()
    {
        var parameters = new List<object?>();
        for (var i = 0; i < 2; i++)
        {
            Effect.PrewarmEffect(Smoke, result => parameters.Add(result.param), 0, i);
            _game.RunFramesUntil(() => parameters.Count > i);
        }

        Assert.Equal([0, 1], parameters);
        Assert.Equal(1, Effects.AddEffect(EFF_MGR_TYPE.UI, EffectResType.Common, "smoke")!.Transform.ChildCount);
    }

    [Fact]
    public void Destroy_EndsAllEffects_AndAllowsNewOnes()
    {
        var (shown, pooled) = (Show("spark"), Show("smoke"));
        var copy = pooled.Transform.GetChild(0);
        End(pooled);
        Effects.Destroy();
        Assert.True(shown == null && copy == null);
        Assert.NotNull(Show("smoke"));
    }

    [Fact]
    public void EffectTimer_DestroysObject_AfterDuration()
    {
        var spark = new SceneObject("spark");
        spark.AddComponent<EffectTimer>().timer = 0.5f;
        _game.RunFrames(20);
        Assert.True(spark != null);
        _game.RunFrames(12);
        Assert.True(spark == null);
    }

    [Fact]
    public void AddEffectFilter_LimitsEffects_PerOwnerAndInTotal()
    {
        var camera = new SceneObject("3DCamera");
        camera.AddComponent<Camera>();
        CameraUtils.InitCamera();
        var visiblePosition = new Vector3(0, 0, 10);
        var first = Add(1, visiblePosition)!;
        Assert.Null(Add(1, visiblePosition));
        Assert.NotNull(Add(2, visiblePosition));
        Assert.Null(Add(3, new Vector3(100, 0, 10)));
        for (var owner = 4; owner < 22; owner++)
            Assert.NotNull(Add(owner, visiblePosition));
        Assert.Null(Add(30, visiblePosition));
        first.dispose();
        Assert.NotNull(Add(30, visiblePosition));

        // Ending an effect that was never counted doesn't reduce the count.
        Effects.AddEffect(EFF_MGR_TYPE.Battle, EffectResType.Common, "smoke")!.dispose();
        Assert.Null(Add(31, visiblePosition));
        Effects.RemoveTypeEffect(EFF_MGR_TYPE.Battle);
        Assert.NotNull(Add(30, visiblePosition));
        Assert.NotNull(Add(31, visiblePosition));
        Assert.NotNull(Add(31, visiblePosition, null));

        // An owner can have the same effect again after half of its duration.
        _game.RunFrames(150);
        Assert.Null(Add(31, visiblePosition));
        _game.RunFrames(20);
        Assert.NotNull(Add(31, visiblePosition));

        static Effect? Add(long owner, Vector3 position, string? name = "smoke") =>
            Effects.AddEffectFilter(EFF_MGR_TYPE.Battle, EffectResType.Common, name, position, owner, false, 5);
    }

    [Fact]
    public void ThousandsOfEffects_LeakNothing()
    {
        var random = new Random(3);
        var living = new List<Effect>();
        for (var i = 0; i < 12_000; i++)
        {
            if (living.Count < 60 && random.Next(3) > 0)
                living.Add(Effects.AddEffect((EFF_MGR_TYPE)random.Next(6), EffectResType.Common, "smoke", random.Next(2))!);
            else if (living.Count > 0)
                End(living, random);
            if (i % 10 == 0)
                _game.RunFrames();
        }

        Effects.RemoveAllEffect();
        EffectObjPool.Instance.clearPool();
        _game.RunFrames(3);
        Assert.Equal(0, EffectMgr.effectNode!.Transform.ChildCount);
        Assert.False(HasLogged("特效UID重复"));

        Assert.Equal(1, GetItem(Smoke).refCount);
    }

    private static void SetLanguage(LanguageDefine.LanguageType language, LanguageDefine.GetLanguageResPathFunc? hasCopy)
    {
        LanguageDefine.instance.SetLanguageFunc(hasCopy);
        LanguageDefine.instance.language = language;
    }

    private ResItem GetItem(string path)
    {
        ResItem? item = null;
        Manager.LoadRes(path, result => item = result.item);
        _game.RunFramesUntil(() => item != null);
        return item!;
    }

    /// <summary>Plays an effect and waits until it is visible.</summary>
    private Effect Show(string name)
    {
        var effect = Effects.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, name)!;
        _game.RunFramesUntil(() => effect.Transform.ChildCount > 0);
        _game.RunFrames(2);
        return effect;
    }

    /// <summary>Ends an effect so that its copy returns to the pool.</summary>
    private void End(Effect effect)
    {
        Effects.RemoveEffect(effect);
        _game.RunFrames(2);
    }

    private static Renderer RendererOf(Effect effect) => effect.SceneObject.GetInChildren<Renderer>(includeInactive: true)!;

    private static Vector4 TintOf(Renderer renderer) => renderer.SharedMaterial!.GetVector(Shader.PropertyId("_TintColor"));

    private static void End(List<Effect> living, Random random)
    {
        var effect = living[random.Next(living.Count)];
        living.Remove(effect);
        if (effect == null || effect.is_dispose)
            return;

        if (random.Next(2) == 0)
            Effects.RemoveEffect(effect);
        else
            effect.SceneObject.Destroy();
    }

    private static bool[] ActiveParts(Transform copy) =>
        [.. Enumerable.Range(0, 3).Select(i => copy.GetChild(i).SceneObject.ActiveSelf)];
}
