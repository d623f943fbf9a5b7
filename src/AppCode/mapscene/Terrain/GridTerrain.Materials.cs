using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The ground's layers, their materials and the season's picture, which all of them share.</summary>
internal sealed partial class GridTerrain
{
    private const string _mat_name_single = "scene/GridScene/mat/grid_terrain_mat_single.assetbundle";
    private const string _mat_name_multi = "scene/GridScene/mat/grid_terrain_mat_multi.assetbundle";
    private const string _mat_name_water = "scene/GridScene/mat/grid_terrain_mat_water.assetbundle";
    private const string EditorWaterMaterial = "scene/GridScene/mat/grid_terrain_mat_multiwater.assetbundle";
    private const string _mat_name_weather = "scene/GridScene/mat/grid_terrain_mat_weather.assetbundle";

    private static readonly string[] season_terrain_texs =
    [
        "scene/GridScene/tex/terrain_texture_Spring.assetbundle",
        "scene/GridScene/tex/terrain_texture_Summer.assetbundle",
        "scene/GridScene/tex/terrain_texture_Autumn.assetbundle",
        "scene/GridScene/tex/terrain_texture_Winter.assetbundle",
    ];

    /// <summary>For the shaders of pieces that stay while seasons change.</summary>
    private static readonly int s_seasonGround = Shader.PropertyId("_SeasonGround");

    private MapLayer[] _layers = [];

    /// <summary>Whether all materials have arrived.</summary>
    private bool _is_init;
    private int _season_id;
    private SceneResource? _picture;

    /// <summary>The picture that was asked for before the materials had arrived.</summary>
    private string? _wait_tex_name;

    /// <summary>Whether the ground can be seen: materials, season and river pieces are there.</summary>
    public bool is_terrain_ready { get; private set; }

    /// <param name="season_id">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    public void SetSeason(int season_id)
    {
        _season_id = season_id;
        SetMatTexture(season_terrain_texs[season_id]);
        SeasonRefrashObj();
        GridSceneScale.instance.SetSeason(season_id);
        GridTemplateItemMgr.instance.SetSeason(season_id);
    }

    private void LoadMaterials()
    {
        foreach (var layer in _layers)
            layer.Load();
    }

    private void CheckMatReady()
    {
        foreach (var layer in _layers)
        {
            if (!layer.IsReady)
                return;
        }

        _is_init = true;
        _weather!.FillMaterial();
        if (_wait_tex_name is { } waiting)
        {
            _wait_tex_name = null;
            SetMatTexture(waiting);
        }

        CheckTerraionResReady();
        if (_need_update)
            EditorRefrashTerrain();
    }

    private void CheckTerraionResReady()
    {
        is_terrain_ready = _is_init && _prewarm_river_cnt == 0 && _picture is not { IsLoading: true };
        if (is_terrain_ready)
            onReady();
    }

    private void SetMatTexture(string tex_name)
    {
        if (!_is_init)
        {
            _wait_tex_name = tex_name;
            return;
        }

        _picture ??= new SceneResource(OnTextureLoaded);
        _picture.Load(tex_name, LoadPriority.Normal);
    }

    private void OnTextureLoaded()
    {
        if (_picture!.Asset is Texture picture)
        {
            foreach (var layer in _layers)
            {
                if (layer != _weather!.Layer && layer.Material != null)
                    layer.Material.MainTexture = picture;
            }

            Shader.SetGlobalTexture(s_seasonGround, picture);
        }
        else
        {
            // The map opens all the same.
            GameLogger.Error("The season's ground {0} is missing", _picture.Path);
        }

        CheckTerraionResReady();
    }
}
