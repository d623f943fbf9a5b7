using AppCode.Tests.ui;
using GameEngine.SceneNS;

namespace AppCode.Tests.mapscene;

/// <summary>Textures that are changed by code must be uploaded to the GPU.</summary>
public sealed class MapRenderTests : RenderTest
{
    [Fact]
    public void SetRegions_UpdatesWeatherTextureOnGpu()
    {
        Pack("weather.assetbundle", ("w.material", """{ "shader": "Unlit" }"""));
        var layer = new MapLayer("weather", new SceneObject("map"), "weather.assetbundle", isShown: true, static () => { });
        var weather = new GroundWeather(layer);
        layer.Load();
        Until(() => layer.IsReady);
        weather.SetRegionWeather(new int[256]);
        AssertChanges(
            layer.Material!.Properties.GetTexture(Shader.PropertyId("_RegionWeatherMap")),
            () => weather.SetRegionWeather([.. Enumerable.Repeat(255, 256)]));
    }

    [Fact]
    public void RefrashTexture_UpdatesMinimapTextureOnGpu()
    {
        var map = new GridSceneData { scene_id = 1 };
        map.InitDefault(20);
        foreach (var (part, name) in new[] { "Render_1", "Logic_1", "Res_1_1" }.Index())
            Pack($"Data/GridScene/GridSceneParamData_{name}.assetbundle", ("p.bytes", map.WriteFullData(part)));
        var (data, minimap) = (GridSceneDataMgr.instance, GridMinimapHelper.instance);
        (data.map_id, data.cfg_version) = (1, 1);
        data.LoadFullData(null, loadFromXML: false);
        Until(() => data.loadcompletes.All(static isLoaded => isLoaded));
        AssertChanges(minimap.RefrashTexture(), () =>
        {
            (minimap.data_show_type, minimap.refrash_all) = (1, true);
            minimap.RefrashTexture();
        });
        data.Release();
    }

    private void AssertChanges(Texture? texture, Action change)
    {
        Add<RawImage>(Root, 0, 0, Width, Height).Texture = texture;
        var before = Draw().GetPixel(Width / 2, Height / 2);
        change();
        Assert.NotEqual(before, Draw().GetPixel(Width / 2, Height / 2));
    }
}
