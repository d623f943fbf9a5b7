using AppCode.Tests.resources;
using Game.Extend.Effect;
using GameEngine.EffectNS;

namespace AppCode.Tests.presentation;

public sealed class EffectComponentTests : ResTest
{
    [Theory]
    [InlineData(false, 0.5f, 0, 0.5f)]
    [InlineData(true, 0, 0, 0)]
    public void SpriteSheet_PlaysFromFirstFrame(bool once, float x, float y, float size)
    {
        var sheet = MakeSheet().AddComponent<AnimatedTextureUVEx>();
        (sheet.uvAnimationTileX, sheet.uvAnimationTileY, sheet.frameMax, sheet.isPlayOnce) = (2, 2, 4, once);
        _game.RunFrames(2);
        Assert.Equal((new Vector2(0.5f), new Vector2(0, 0.5f)), UvTransformOf(sheet));

        // Seven animation frames later.
        _game.RunFrames(44);
        Assert.Equal((new Vector2(size), new Vector2(x, y)), UvTransformOf(sheet));
    }

    [Fact]
    public void TileAnimation_PlaysOnEffect_ThenEndsIt()
    {
        const string sheet = """
            "MeshRenderer": { "sharedMaterial": "Sheet" }, "TextureUVAnimation": { "mTilingsX": 2, "mTilingsY": 2, "changeInterval": 0.25 }
            """;
        var tiles = Show(sheet).GetChild(0);
        _game.RunFrames(35);

        // A second effect doesn't reset the first one.
        Show(sheet);
        Assert.Equal(new Vector2(0.5f), UvTransformOf(tiles).Offset);
        _game.RunFrames(40);
        Assert.True(tiles == null);
    }

    [Theory]
    [InlineData(2, int.MaxValue, false)]
    [InlineData(0, 1, true)]
    public void TileAnimation_EndsAfterItsLoops(int rows, int loops, bool hasEnded)
    {
        var tiles = MakeSheet().AddComponent<TextureUVAnimation>();
        (tiles.mTilingsX, tiles.mTilingsY, tiles.LoopTimes) = (2, rows, loops);
        _game.RunFrames(3);
        Assert.Equal(hasEnded, tiles == null);
    }

    [Fact]
    public void DelayedEffectPart_AppearsAfterDelay()
    {
        var part = Show("\"Delay\": { \"delayTime\": 0.5 }", "{ \"name\": \"M\" }").GetChild(0).GetChild(0);
        Assert.False(part.SceneObject.ActiveSelf);
        _game.RunFrames(40);
        Assert.True(part.SceneObject.ActiveSelf);
    }

    [Fact]
    public void SelfDestructingEffect_IsNotReused()
    {
        var first = Show("\"EffectTimer\": { \"timer\": 1 }");
        _game.RunFrames(40);
        first.Parent!.GetComponent<Effect>()!.dispose();
        _game.RunFrames();

        // The second effect lasts a full second again.
        var second = Show("\"EffectTimer\": { \"timer\": 1 }").GetChild(0);
        _game.RunFrames(40);
        Assert.True(first == null && second != null);
    }

    [Fact]
    public void RenderQueueAndSortingOrder_AreReset_WhenEffectIsReused()
    {
        const string parts = """
            "MeshRenderer": { "sharedMaterial": "Sheet" }, "SetRenderQueue": { "queues": [3100] }, "CanvasDepth": { "order": 7, "isUI": false }
            """;
        for (var i = 0; i < 2; i++)
        {
            var effect = Show(parts, hasOwnMaterials: true).Parent!.GetComponent<Effect>()!;
            var renderer = effect.SceneObject.GetInChildren<Renderer>()!;
            Assert.Equal((3100, 7), (renderer.SharedMaterial!.RenderQueue, renderer.SortingOrder));

            // A script changes the sorting order for its own screen.
            renderer.GetComponent<CanvasDepth>()!.SetLayerAndOrder("Default", 30, false);
            UGUITools.AddMissingComponent<CanvasDepth>(renderer.Transform.Parent!.SceneObject).SetLayerAndOrder("Default", 40, false);
            Assert.Equal(40, renderer.SortingOrder);
            effect.dispose();
            _game.RunFrames();
        }
    }

    [Fact]
    public void SetRenderQueue_AppliesValuesSetBeforeStart()
    {
        var sheet = MakeSheet();
        sheet.AddComponent<SetRenderQueue>().queues = [3100];
        _game.RunFrames();
        Assert.Equal(3100, sheet.GetComponent<Renderer>()!.SharedMaterial!.RenderQueue);
    }

    [Fact]
    public void TimedObjectDestructor_Runs_WhileObjectIsInactive()
    {
        var sign = new SceneObject("sign");
        var child = new SceneObject("child");
        child.Transform.SetParent(sign.Transform);
        sign.AddComponent<TimedObjectDestructor>().detachChildren = true;
        sign.SetActive(false);
        _game.RunFrames(70);
        Assert.True(sign == null && child != null);
    }

    [Fact]
    public void EffectTimeDelay_Runs_WhileEffectIsInactive()
    {
        var (fire, smoke) = (new SceneObject("fire"), new SceneObject("smoke"));
        var delay = fire.AddComponent<EffectTimeDelay>();
        (delay.ModeSet, delay.timeDelay, delay.trans) = (EffectTimeDelay.EffectTimeDelayMode.GameObjectOff, 0.5f, smoke.Transform);
        _game.RunFrames(2);
        fire.SetActive(false);
        _game.RunFrames(10);
        Assert.True(smoke.ActiveSelf);
        _game.RunFrames(30);
        Assert.False(smoke.ActiveSelf);
    }

    [Fact]
    public void EffectParts_AnimateAsConfigured()
    {
        const string sheet = """ "MeshRenderer": { "sharedMaterial": "Sheet" } """;
        var effect = Show("""
            "SkillParticleScale": { "_scaleSize": 3 }
            """, $$"""
            { "components": { {{sheet}}, "AnimatedTextureUV": { "uvAnimationTileX": 2, "uvAnimationTileY": 2, "framesPerSecond": 1 } } },
            { "components": { {{sheet}}, "ScrollBehaviour": { "uvAnimationRate": [2, 0] } } },
            { "components": { "LookAtCameraBillboardEx": {} } },
            { "components": { {{sheet}}, "ParticleScalingBug": { "orgScale": [4, 4, 4] } } },
            { "components": { "ParticleSystem": {}, "EffectRealTime": {} } },
            { "components": { "EffectAllRealTime": {} }, "children": [{ "components": { "ParticleSystem": {} } }] }
            """).GetChild(0);
        var camera = new SceneObject("eye").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -9);
        var (sheetUv, scrollOffset) = (UvTransformOf(effect.GetChild(0)), UvTransformOf(effect.GetChild(1)).Offset);
        _game.RunFrames(64);
        Assert.Equal(sheetUv.Scale, UvTransformOf(effect.GetChild(0)).Scale);
        Assert.NotEqual(sheetUv.Offset, UvTransformOf(effect.GetChild(0)).Offset);
        Assert.InRange(Vector2.Distance(scrollOffset + new Vector2(2, 0), UvTransformOf(effect.GetChild(1)).Offset), 0, 0.001f);
        Assert.InRange(Vector3.Distance(-Vector3.UnitZ, effect.GetChild(2).Up), 0, 0.001f);
        Assert.Equal(new Vector3(2), effect.GetChild(3).LocalScale);

        // Some particles continue while the game is paused.
        var particles = new List<ParticleSystem>();
        effect.SceneObject.GetAllInChildren(particles);
        var counts = particles.ConvertAll(static system => system.ParticleCount);
        _game.Engine.Clock.TimeScale = 0;
        _game.RunFrames(64);
        Assert.Equal(counts.ConvertAll(static count => count + 10), particles.ConvertAll(static system => system.ParticleCount));
        Assert.All(particles, static system => Assert.Equal(new Vector3(3), system.Transform.LocalScale));
    }

    [Theory]
    [InlineData(0.5f, false, true)]
    [InlineData(0.5f, true, false)]
    [InlineData(0, false, true)]
    public void Effect_EndsAfterLifetime_OrWithItsParticles(float seconds, bool loops, bool isGone)
    {
        var effect = new SceneObject("hit").AddComponent<EffectMono>();
        (effect.LifeTime, effect.isLoop, effect.isNeedMirror, effect.launcherForce) = (seconds, loops, true, 1);
        var particles = effect.AddComponent<ParticleSystem>();
        (particles.Duration, particles.StartLifetime) = (0.3f, 0.2f);
        _game.RunFrames(20);
        Assert.True(effect != null && effect.Transform.LocalScale.X == -1);
        _game.RunFrames(20);
        Assert.Equal(isGone, effect == null);
    }

    private static SceneObject MakeSheet()
    {
        var sheet = new SceneObject("sheet");
        sheet.AddComponent<MeshRenderer>().SharedMaterial = new Material(Shader.Find("Particles/Blended"));
        return sheet;
    }

    private static (Vector2 Scale, Vector2 Offset) UvTransformOf(Component sheet) =>
        sheet.GetComponent<MeshRenderer>()!.SharedMaterial!.GetTextureScaleOffset("_MainTex");

    /// <summary>Loads an effect with a single part, and returns its transform in the first visible frame.</summary>
    /// <param name="hasOwnMaterials">Whether to start a fade, which gives the effect its own materials.</param>
    private Transform Show(string components, string children = "", bool hasOwnMaterials = false)
    {
        Pack("Effect/common/sheet.assetbundle",
            ("Sheet.material", """{ "shader": "Particles/Blended" }"""),
            ("sheet.object", $$"""{ "children": [{ "components": { {{components}} }, "children": [{{children}}] }] }"""));
        var effect = EffectMgr.instance.AddEffect(EFF_MGR_TYPE.Common, EffectResType.Common, "sheet")!;
        if (hasOwnMaterials)
            effect.beginAlphaChage(0, 1, 0.5f);
        Until(() => effect.Transform.ChildCount > 0);
        _game.RunFrames(2);
        return effect.Transform.GetChild(0);
    }
}
