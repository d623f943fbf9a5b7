using AppCode.Tests.ui;
using GameEngine.GameData;
using GameEngine.ResNS;
using GameEngine.SceneNS;
using GameEngine.Utils;

namespace AppCode.Tests.bigmap;

/// <summary>Renders both types of fog from above, with the game's shaders.</summary>
public sealed class FogRenderTests : RenderTest
{
    public FogRenderTests()
    {
        LoadShaders("V3/FOW", "V3/FOB");
        new SceneObject("Steps").AddComponent<UpdateBindMgr>();
        var camera = new SceneObject("3DCamera").AddComponent<Camera>().Transform;
        (camera.Position, camera.EulerAngles) = (new Vector3(0, 20, 0), new Vector3(90, 0, 0));
        CameraUtils.InitCamera();
    }

    [Fact]
    public void OverviewFog_CoversHiddenLandWithClouds()
    {
        var (fog, data, open) = (FOBManager.instance, BigMap3DDataMgr.instance, ReadCenterPixel());
        (fog.textureSize, fog.worldSize) = (8, 80);
        data.SetCurSceneType(1);
        data.GetCurSceneData()._fogDic.Add(0, new BigMap3DFogInfo { fog_id_array = [.. Enumerable.Range(0, 64)] });
        Pack("UI/Atlas/texture/fog_cloud.assetbundle", ("fog_cloud.png", new Texture2D(4, 4).EncodePng()));
        fog.BeginFOB();
        _game.RunFrames();
        var plain = ReadCenterPixel();
        Assert.True(plain.r > open.r + 100);
        Until(() => ReadCenterPixel().r != plain.r);

        fog.SetCityState(0, 0, force: false);
        _game.RunFrames();
        Assert.Equal(open, ReadCenterPixel());
    }

    [Fact]
    public void FogOfWar_ClearsAroundRevealer()
    {
        var (fog, open) = (FOWManager.instance, ReadCenterPixel());
        fog.textureBlendTime = 0;
        fog.BeginFOW();
        Assert.NotEqual(open, ReadCenterPixel());

        var scout = fog.CreateRevealer();
        (scout.inner, scout.outer, scout.isActive) = (40, 60, true);
        Until(() => ReadCenterPixel().Equals(open));
    }

    private Color32 ReadCenterPixel() => Draw().GetPixel(Width / 2, Height / 2);

    private void LoadShaders(params string[] names)
    {
        ShaderMgr.instance.Destroy();
        var folder = Repository.Find("game/shader/AllShader.assetbundle");
        Pack("shader/AllShader.assetbundle",
            [.. names.Select(name => (name + ".shader", File.ReadAllText(Path.Combine(folder, name + ".shader"))))]);
        var list = string.Join(", ", names.Select(static name => $"\"shader/AllShader:{name}\""));
        Pack("shader/ShaderList.assetbundle", ("ShaderList.object", $$$"""{ "components": { "AssetList": { "list": [{{{list}}}] } } }"""));
        var isLoaded = false;
        ShaderMgr.instance.InitShaders(() => isLoaded = true);
        Until(() => isLoaded);
    }
}
