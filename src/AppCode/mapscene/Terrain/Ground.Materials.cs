using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The ground's layers with their materials, and the season's texture, which all layers except the weather share.
internal sealed partial class Ground
{
    private const string SingleMaterial = "scene/GridScene/mat/grid_terrain_mat_single.assetbundle";
    private const string MultiMaterial = "scene/GridScene/mat/grid_terrain_mat_multi.assetbundle";
    private const string WaterMaterial = "scene/GridScene/mat/grid_terrain_mat_water.assetbundle";
    private const string EditorWaterMaterial = "scene/GridScene/mat/grid_terrain_mat_multiwater.assetbundle";
    private const string WeatherMaterial = "scene/GridScene/mat/grid_terrain_mat_weather.assetbundle";

    private static readonly string[] s_seasonTexturePaths =
    [
        "scene/GridScene/tex/terrain_texture_Spring.assetbundle",
        "scene/GridScene/tex/terrain_texture_Summer.assetbundle",
        "scene/GridScene/tex/terrain_texture_Autumn.assetbundle",
        "scene/GridScene/tex/terrain_texture_Winter.assetbundle",
    ];

    /// <summary>Passes the season's texture to shaders of decoration that is not replaced when the season changes.</summary>
    private static readonly int s_seasonGround = Shader.PropertyId("_SeasonGround");

    private MapLayer[] _layers;
    private SceneResource? _seasonTexture;

    /// <summary>The texture that was requested before the materials were loaded.</summary>
    private string? _requestedTexture;
    private bool _hasMaterials;

    /// <summary>Whether the materials and the season's texture have finished loading.</summary>
    public bool IsReady => _hasMaterials && _seasonTexture is not { IsLoading: true };

    public void Load()
    {
        foreach (var layer in _layers)
            layer.Load();
    }

    /// <param name="season">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    public void SetSeason(int season) => LoadSeasonTexture(s_seasonTexturePaths[season]);

    public void Destroy()
    {
        _seasonTexture?.GiveBack();
        Shader.SetGlobalTexture(s_seasonGround, null);
        Weather.Destroy();
        foreach (var layer in _layers)
            layer.Destroy();
        _layers = [];
    }

    private MapLayer AddLayer(string name, string material, bool isShown = true) => new(name, Node, material, isShown, CheckMaterials);

    private void CheckMaterials()
    {
        foreach (var layer in _layers)
        {
            if (!layer.IsReady)
                return;
        }

        _hasMaterials = true;
        Weather.FillMaterial();
        if (_requestedTexture is { } waiting)
        {
            _requestedTexture = null;
            LoadSeasonTexture(waiting);
        }

        _onChanged();
        if (_needsRefresh)
            Refresh();
    }

    private void LoadSeasonTexture(string path)
    {
        if (!_hasMaterials)
        {
            _requestedTexture = path;
            return;
        }

        _seasonTexture ??= new SceneResource(OnSeasonTextureLoaded);
        _seasonTexture.Load(path, LoadPriority.Normal);
    }

    private void OnSeasonTextureLoaded()
    {
        if (_seasonTexture!.Asset is Texture texture)
        {
            foreach (var layer in _layers)
            {
                if (layer != Weather.Layer && layer.Material != null)
                    layer.Material.MainTexture = texture;
            }

            Shader.SetGlobalTexture(s_seasonGround, texture);
        }
        else
        {
            // Only logged, because the map can open without the texture.
            GameLogger.Error("The season's ground {0} is missing", _seasonTexture.Path);
        }

        _onChanged();
    }
}
