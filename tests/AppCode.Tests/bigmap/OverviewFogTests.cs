using GameEngine.GameData;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.bigmap;

public sealed class OverviewFogTests : OverviewTest
{
    private const int Side = 8;

    public OverviewFogTests()
    {
        (Fog.textureSize, Fog.worldSize) = (Side, 80);
        Data.SetCurSceneType(1);
        AddFog(0, 0);
        AddFog(5, 27, 28, 35, 36, -1, 64, int.MaxValue);
    }

    private static FOBManager Fog => FOBManager.instance;

    [Fact]
    public void Fog_FollowsCityStates()
    {
        Fog.BeginFOB();
        _game.RunFrames();
        Assert.Equal((4 * 255 / 9, 0), (At(0, 0), At(3, 3)));

        foreach (var (state, expected) in (ReadOnlySpan<(int, int)>)[(1, 4 * 255 / 9), (2, 4 * 180 / 9), (3, 0)])
        {
            Fog.SetCityState(5, state, force: false);
            _game.RunFrames();
            Assert.Equal(expected, At(3, 3));
        }

        Fog.EndFOB();
        Assert.False(CameraUtils.GetCurCameraObj()!.GetComponent<FOWCameraBind>()!.Enabled);
        Fog.EndFOB();
        Assert.True(HasLogged("FOBManager EndFOB Error"));
    }

    [Fact]
    public void Fog_Changes_WhenAnotherMapIsOpened()
    {
        PackMaps(static maps => maps.GetCurSceneData()._fogDic.Add(0, new BigMap3DFogInfo { fog_id_array = [maps.cur_scene_type * 18] }));
        Fog.BeginFOB();
        OpenReady(1);
        _game.RunFrames();
        Assert.Equal((255 / 9, 0), (At(2, 2), At(4, 4)));
        OpenReady(2);
        _game.RunFrames();
        Assert.Equal((0, 255 / 9), (At(2, 2), At(4, 4)));
    }

    [Fact]
    public void TextureSize_TakesEffect_OnNextBeginFob()
    {
        Fog.BeginFOB();
        Fog.textureSize = 4;
        Fog.SetCityState(5, -1, force: false);
        _game.RunFrames();
        Assert.Equal(Side, Fog.texture0!.Width);

        Fog.EndFOB();
        Fog.BeginFOB();
        _game.RunFrames();
        Assert.Equal(4, Fog.texture0!.Width);
    }

    [Theory]
    [InlineData(0, 0, 1, "36")]
    [InlineData(0, 0, 2, "27 35 28 36")]
    [InlineData(99, 99, 3, "54 62 55 63")]
    [InlineData(-99, -99, 3, "0 8 1 9")]
    [InlineData(0, 0, 0, "")]
    public void GetFogIndexsByPos_ClipsSquareAtMapEdges(float x, float z, int range, string expected)
    {
        var texels = new List<int> { 7 };
        Fog.GetFogIndexsByPos(new Vector3(x, 0, z), range, ref texels);
        Assert.Equal(expected, string.Join(' ', texels));
    }

    [Fact]
    public void ForceTexture_ShowsOwnerColors()
    {
        Fog.SetCityForceColor(5, 1, 1, 1, 1);
        Fog.InitForceMap();
        Fog.SetCityForceColor(5, 0.3f, 0.5f, 0, 1);
        Fog.SetCityForceColor(6, 1, 1, 1, 1);
        var texture = (Texture2D)Fog.RefrashForceTexture();
        Assert.Equal(new Color32(76, 128, 0, 255), texture.Pixels[27]);
        Assert.Equal(4, texture.Pixels.ToArray().Count(static pixel => pixel.a > 0));

        Fog.InitForceMap();
        Assert.Equal(default, ((Texture2D)Fog.RefrashForceTexture()).Pixels[27]);
    }

    private static void AddFog(int city, params int[] texels) =>
        Data.GetCurSceneData()._fogDic.Add(city, new BigMap3DFogInfo { city_id = city, fog_id_array = texels });

    private static int At(int x, int z) => Fog.texture0!.Pixels[x + z * Side].r;
}
