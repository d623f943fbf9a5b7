using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A model that is a part of a placed city or of what the zoom into one shows.</summary>
internal sealed class SubObjShowInfo(int cacheId)
{
    private GridObjLoadItem? _load;
    private SceneObject? _model;

    /// <summary>Parts with the same one can take each other's place.</summary>
    public int cache_id => cacheId;

    /// <summary>Whether the model has come. One that can't be had counts as there and shows nothing.</summary>
    public bool is_ready { get; private set; }

    /// <summary>Whether the model may serve again.</summary>
    public bool HasModel => is_ready && _model != null;

    /// <summary>Gets the model once; it stays hidden until <see cref="Show"/>.</summary>
    public void Load(int main_type, int sub_type, int level, int season, bool snow_flag, SceneObject root)
    {
        if (is_ready || _load != null)
            return;

        _load = new GridObjLoadItem(
            main_type, sub_type, level, season, snow_flag,
            copy =>
            {
                is_ready = true;
                _model = copy as SceneObject;
                PutUnder(root);
            },
            () =>
            {
                is_ready = true;
                GameLogger.Error("加载子物件失败");
            });
        _load.StartLoad();
    }

    /// <summary>Leaves the place empty.</summary>
    public void LoadNothing() => is_ready = true;

    public void PutUnder(SceneObject root)
    {
        if (_model == null)
            return;

        _model.SetActive(false);
        _model.Transform.SetParent(root.Transform, keepWorldPlace: false);
        _model.Transform.LocalRotation = Quaternion.Identity;
    }

    public void Show(Vector3 place, Vector3 scale, bool isVisible)
    {
        if (_model == null)
            return;

        _model.Transform.LocalPosition = place;
        _model.Transform.LocalScale = scale;
        _model.SetActive(isVisible);
    }

    /// <summary>Ends the load and destroys the model.</summary>
    public void Dispose() => _load?.Dispose();
}
