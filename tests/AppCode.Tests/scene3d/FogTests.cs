using System.Runtime.CompilerServices;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.scene3d;

public sealed class FogTests : IDisposable
{
    private readonly TestGame _game = new();

    public FogTests()
    {
        new SceneObject("3DCamera").AddComponent<Camera>();
        CameraUtils.InitCamera();
        new SceneObject("steps").AddComponent<UpdateBindMgr>();
        Fog.blurIterations = 0;
        Fog.textureBlendTime = 0;
    }

    private static FOWManager Fog => FOWManager.instance;

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(FOW_LOSChecks.None)]
    [InlineData(FOW_LOSChecks.OnlyOnce)]
    [InlineData(FOW_LOSChecks.EveryUpdate)]
    public void Revealer_ClearsFogAroundIt_UntilItMovesAway(FOW_LOSChecks los)
    {
        Assert.False(Fog.IsVisibleEx(0, 0));
        var revealer = Add(0, 0, los);
        Fog.BeginFOW();
        Assert.True(Fog.IsVisibleEx(0, 0) && Fog.IsVisibleEx(18, 0));
        Assert.False(Fog.IsVisibleEx(22, 0) || Fog.IsVisibleEx(16, 16));

        revealer.pos = new Vector3(60, 0, 0);
        revealer.cachedBuffer = null;
        _game.RunFramesUntil(static () => Fog.IsVisibleEx(60, 0) && !Fog.IsVisibleEx(0, 0));

        // The red channel is the current visibility, and the green channel marks explored texels.
        _game.RunFramesUntil(static () => Fog.texture1!.Pixels[64 + 30 + 64 * 128].r == 255);
        Assert.Equal((0, 255), (Fog.texture1!.Pixels[64 + 64 * 128].r, Fog.texture1.Pixels[64 + 64 * 128].g));
        Fog.EndFOW();
        Assert.True(Fog.IsVisibleEx(60, 0));
        Assert.False(Fog.enable_fow);
    }

    [Fact]
    public void Visibility_IsClippedAtTextureEdges()
    {
        Add(0, 0, FOW_LOSChecks.None).outer = 0;
        Add(-127, 127, FOW_LOSChecks.None);
        var inactive = Add(50, 50, FOW_LOSChecks.None);
        inactive.isActive = false;
        Fog.BeginFOW();

        Assert.False(Fog.IsVisibleEx(0, 0) || Fog.IsVisibleEx(50, 50));
        Assert.True(Fog.IsVisibleEx(-120, 120) && Fog.IsVisibleEx(-999, 999));
    }

    [Fact]
    public void LineOfSight_HasNoGaps_AtTextureEdge()
    {
        var revealer = Add(-100, 0, FOW_LOSChecks.EveryUpdate);
        (revealer.inner, revealer.outer) = (14.5f, 30);
        Fog.BeginFOW();
        Assert.All(Enumerable.Range(0, 15), static texel => Assert.True(Fog.IsVisibleEx(-100 - 2 * texel, 0)));
    }

    [Fact]
    public void RevealerWithHugeRadius_ClearsWholeMap()
    {
        Add(0, 0, FOW_LOSChecks.OnlyOnce).outer = 1e6f;
        Fog.BeginFOW();
        Assert.True(Fog.IsVisibleEx(0, 0) && Fog.IsVisibleEx(-127, 127));
    }

    [Fact]
    public void Blur_SpreadsToNeighborTexels()
    {
        Fog.blurIterations = 1;
        Add(0, 0, FOW_LOSChecks.None).outer = 2;
        Fog.BeginFOW();

        // The revealer only opens the center texel, and the blur spreads it to 3 × 3 texels.
        var row = Fog.texture1!.Pixels.Slice(62 + 64 * 128, 5).ToArray();
        Assert.Equal([0, 28, 28, 28, 0], row.Select(static texel => (int)texel.r));
        Assert.Equal(28, row[1].g);
    }

    [Fact]
    public void Revealers_SurviveEndFOW_ButNotDestroy()
    {
        Add(0, 0, FOW_LOSChecks.None);
        var deleted = Add(60, 0, FOW_LOSChecks.None);
        Fog.DeleteRevealer(deleted);
        Fog.BeginFOW();
        Assert.True(Fog.IsVisibleEx(0, 0));
        Assert.False(Fog.IsVisibleEx(60, 0));

        Fog.EndFOW();
        var later = Add(-60, 0, FOW_LOSChecks.None);
        Fog.BeginFOW();
        Assert.True(Fog.IsVisibleEx(0, 0) && Fog.IsVisibleEx(-60, 0));

        Fog.Destroy();
        later.pos = new Vector3(0, 0, 60);
        Fog.BeginFOW();
        Fog.enable_fow = true;          // starts with a pass
        Assert.False(Fog.IsVisibleEx(0, 60));
    }

    [Fact]
    public void FogWorker_Continues_AfterHidingAndTextureSizeChange()
    {
        Fog.BeginFOW();
        Fog.enable_fow = false;
        Fog.textureSize = 512;
        _game.RunFrames(20);
        Add(0, 0, FOW_LOSChecks.None);
        Fog.enable_fow = true;
        Assert.True(Fog.IsVisibleEx(0, 0));

        Add(60, 0, FOW_LOSChecks.EveryUpdate);
        _game.RunFramesUntil(static () => Fog.IsVisibleEx(60, 0));
        Assert.Equal(128, Fog.texture0!.Width);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-5)]
    [InlineData(1_000_000)]
    public void BeginFOW_Throws_WhenTextureSizeIsInvalid(int size)
    {
        (Fog.textureSize, FOBManager.instance.textureSize) = (size, size);
        Assert.Throws<ArgumentOutOfRangeException>(Fog.BeginFOW);
        Assert.Throws<ArgumentOutOfRangeException>(FOBManager.instance.BeginFOB);
        Assert.False(Fog.is_start || FOBManager.instance.is_start);

        Fog.textureSize = 64;
        Add(0, 0, FOW_LOSChecks.None);
        Fog.BeginFOW();
        Assert.True(Fog.IsVisibleEx(0, 0));
    }

    [Fact]
    public void FogWorker_SurvivesInvalidRevealer()
    {
        Fog.BeginFOW();
        var invalid = Add(0, 0, FOW_LOSChecks.OnlyOnce);
        (invalid.cachedSize, invalid.cachedBuffer) = (5, []);
        _game.RunFramesUntil(() => _game.Messages.Any(static message => message.Kind == MessageKind.Exception));

        invalid.isActive = false;
        Add(60, 0, FOW_LOSChecks.None);
        _game.RunFramesUntil(static () => Fog.IsVisibleEx(60, 0));
    }

    [Fact]
    public void BoundRevealer_FollowsItsObject()
    {
        var scout = new SceneObject("scout");
        scout.Transform.Position = new Vector3(60, 0, 0);
        var revealer = Fog.BindRevealer(scout);
        Assert.Same(revealer, Fog.BindRevealer(scout));
        Assert.Null(Fog.BindRevealer(null));
        Fog.BeginFOW();
        _game.RunFramesUntil(static () => Fog.IsVisibleEx(60, 0));
        scout.SetActive(false);
        _game.RunFramesUntil(static () => !Fog.IsVisibleEx(60, 0));
        scout.SetActive(true);
        _game.RunFramesUntil(static () => Fog.IsVisibleEx(60, 0));

        // With OnlyOnce, the visible area only changes on request.
        revealer!.lineOfSightCheck = FOW_LOSChecks.OnlyOnce;
        _game.RunFrames(20);
        scout.Transform.Position = new Vector3(-60, 0, 0);
        revealer.Rebuild();
        _game.RunFramesUntil(static () => Fog.IsVisibleEx(-60, 0));

        // A pass that runs before the next frame already uses the new range.
        _game.RunFrames(20);
        revealer.range = new Vector2(60, 70);
        revealer.Rebuild();
        Fog.enable_fow = true;
        _game.RunFramesUntil(static () => Fog.IsVisibleEx(-10, 0));
        scout.Transform.Position = new Vector3(60, 0, 0);
        revealer.lineOfSightCheck = FOW_LOSChecks.EveryUpdate;

        Fog.UnbindRevealer(scout);
        Fog.BindRevealer(scout);
        _game.RunFrames();
        Assert.NotNull(scout.GetComponent<FOWRevealer>());

        Fog.UnbindRevealer(scout);
        _game.RunFramesUntil(static () => !Fog.IsVisibleEx(60, 0));
    }

    [Fact]
    public void FogCameraEffect_StaysEnabled_WhileCityFogIsActive()
    {
        var cities = new CityFog { enable_fow = true };
        FOWCameraBind.CityFog = cities;
        Fog.BeginFOW();
        var bind = CameraUtils.GetCurCameraObj()!.GetComponent<FOWCameraBind>()!;
        Assert.True(bind.Enabled);

        Fog.EndFOW();
        Assert.True(bind.Enabled);

        cities.enable_fow = false;
        FOWCameraBind.SetCameraBindState(FOWCameraBind.CityFogType, false);
        Assert.False(bind.Enabled);
        FOWCameraBind.CityFog = null;
    }

    [Fact]
    public void FogPass_LogsNothing_WhenShadersAreMissing()
    {
        Fog.BeginFOW();
        IPostEffect bind = CameraUtils.GetCurCameraObj()!.GetComponent<FOWCameraBind>()!;
        bind.Draw(new RenderTexture(4, 4), new RenderTexture(4, 4));
        Assert.DoesNotContain(_game.Messages, static message => message.Text.Contains("no usable shader"));
    }

    [Fact]
    public void RevealersDeletedWhileFogIsHidden_AreReleased()
    {
        Fog.BeginFOW();
        Fog.enable_fow = false;
        var revealer = CreateAndDeleteRevealer();
        GC.Collect();
        Assert.False(revealer.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference CreateAndDeleteRevealer()
    {
        var revealer = Fog.CreateRevealer();
        Fog.DeleteRevealer(revealer);
        return new WeakReference(revealer);
    }

    private static Revealer Add(float x, float z, FOW_LOSChecks los)
    {
        var revealer = Fog.CreateRevealer();
        (revealer.pos, revealer.inner, revealer.outer, revealer.los) = (new Vector3(x, 0, z), 10, 20, los);
        revealer.isActive = true;
        return revealer;
    }

    private sealed class CityFog : ICityFog
    {
        public bool enable_fow { get; set; }

        public int worldSize => 100;

        public Texture2D? texture0 => null;

        public bool USE_FOR_EDITOR => false;

        public bool SHOW_BORD => false;
    }
}
