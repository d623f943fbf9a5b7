using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A model that belongs to a template on the map, or to a detail object of <see cref="GridSceneScale"/>.</summary>
internal sealed class SubObjShowInfo(int cacheId)
{
    private GridObjLoadItem? _modelLoader;
    private SceneObject? _model;

    /// <summary>Pool key: parts with the same key are interchangeable.</summary>
    public int cache_id => cacheId;

    /// <summary>Whether the model has loaded or failed. If it failed, nothing is shown.</summary>
    public bool is_ready { get; private set; }

    /// <summary>Whether there is a model that can be reused.</summary>
    public bool HasModel => is_ready && _model != null;

    /// <summary>Loads the model, unless this was called before. The model stays hidden until <see cref="Show"/>.</summary>
    public void Load(int main_type, int sub_type, int level, int season, bool snow_flag, SceneObject root)
    {
        if (is_ready || _modelLoader != null)
            return;

        _modelLoader = new GridObjLoadItem(
            main_type, sub_type, level, season, snow_flag,
            copy =>
            {
                is_ready = true;
                _model = copy as SceneObject;
                AttachTo(root);
            },
            () =>
            {
                is_ready = true;
                GameLogger.Error("加载子物件失败");
            });
        _modelLoader.StartLoad();
    }

    /// <summary>Marks a part without a model as ready.</summary>
    public void SkipLoading() => is_ready = true;

    public void AttachTo(SceneObject parent)
    {
        if (_model == null)
            return;

        _model.SetActive(false);
        _model.Transform.SetParent(parent.Transform, keepWorldPosition: false);
        _model.Transform.LocalRotation = Quaternion.Identity;
    }

    public void Show(Vector3 position, Vector3 scale, bool isVisible)
    {
        if (_model == null)
            return;

        _model.Transform.LocalPosition = position;
        _model.Transform.LocalScale = scale;
        _model.SetActive(isVisible);
    }

    /// <summary>Cancels the load and destroys the model.</summary>
    public void Dispose() => _modelLoader?.Dispose();
}
