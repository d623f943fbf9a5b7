using GameEngine.ResNS;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The layers with their materials, and the season's picture, which all of them share.
internal sealed partial class Ground
{
    private const string SingleMaterial = "scene/GridScene/mat/grid_terrain_mat_single.assetbundle";
    private const string MultiMaterial = "scene/GridScene/mat/grid_terrain_mat_multi.assetbundle";
    private const string WaterMaterial = "scene/GridScene/mat/grid_terrain_mat_water.assetbundle";
    private const string EditorWaterMaterial = "scene/GridScene/mat/grid_terrain_mat_multiwater.assetbundle";
    private const string WeatherMaterial = "scene/GridScene/mat/grid_terrain_mat_weather.assetbundle";

    private static readonly string[] s_seasonPictures =
    [
        "scene/GridScene/tex/terrain_texture_Spring.assetbundle",
        "scene/GridScene/tex/terrain_texture_Summer.assetbundle",
        "scene/GridScene/tex/terrain_texture_Autumn.assetbundle",
        "scene/GridScene/tex/terrain_texture_Winter.assetbundle",
    ];

    /// <summary>For the shaders of pieces that stay while seasons change.</summary>
    private static readonly int s_seasonGround = Shader.PropertyId("_SeasonGround");

    private MapLayer[] _layers;
    private SceneResource? _picture;

    /// <summary>The picture that was asked for before the materials had arrived.</summary>
    private string? _waitingPicture;
    private bool _hasMaterials;

    /// <summary>Whether it can be seen as it shall be.</summary>
    public bool IsReady => _hasMaterials && _picture is not { IsLoading: true };

    public void Load()
    {
        foreach (var layer in _layers)
            layer.Load();
    }

    /// <param name="season">0 spring, 1 summer, 2 autumn, 3 winter.</param>
    public void SetSeason(int season) => LoadPicture(s_seasonPictures[season]);

    public void Destroy()
    {
        _picture?.GiveBack();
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
        if (_waitingPicture is { } waiting)
        {
            _waitingPicture = null;
            LoadPicture(waiting);
        }

        _onChanged();
        if (_needsRefresh)
            Refresh();
    }

    private void LoadPicture(string path)
    {
        if (!_hasMaterials)
        {
            _waitingPicture = path;
            return;
        }

        _picture ??= new SceneResource(OnPictureLoaded);
        _picture.Load(path, LoadPriority.Normal);
    }

    private void OnPictureLoaded()
    {
        if (_picture!.Asset is Texture picture)
        {
            foreach (var layer in _layers)
            {
                if (layer != Weather.Layer && layer.Material != null)
                    layer.Material.MainTexture = picture;
            }

            Shader.SetGlobalTexture(s_seasonGround, picture);
        }
        else
        {
            // The map opens all the same.
            GameLogger.Error("The season's ground {0} is missing", _picture.Path);
        }

        _onChanged();
    }
}
