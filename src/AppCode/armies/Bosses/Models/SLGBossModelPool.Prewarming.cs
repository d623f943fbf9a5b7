using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

// Preloads models before any boss needs them.
public sealed partial class SLGBossModelPool
{
    private readonly Dictionary<string, ModelPrewarmInfo> _prewarmedModels = [];

    /// <summary>Preloads a model. If that fails, the callback isn't called.</summary>
    /// <param name="onLoaded">Receives an empty item, since the model stays in the pool.</param>
    /// <param name="param">Passed to the callbacks. If several callers request the same model, the first caller's value is used.</param>
    public void PrewarmModel(RenderInfo renderInfo, ResManager.LoadFinished? onLoaded, LoadPriority priority, object? param)
    {
        if (isModelExsit(renderInfo))
        {
            onLoaded?.Invoke(new LoadResult(new ResItem(), param));
            return;
        }

        if (_prewarmedModels.TryGetValue(renderInfo.Key, out var running))
        {
            running.Callbacks.Add(onLoaded);
            return;
        }

        var model = getModelFormPool(renderInfo);
        _prewarmedModels[renderInfo.Key] = new ModelPrewarmInfo(model, [onLoaded]);
        model.loadSync(() => FinishPrewarm(renderInfo, param), true, priority, () => cancelPrewarm(renderInfo));
    }

    /// <summary>Cancels preloading a model. No callback is called.</summary>
    public void cancelPrewarm(RenderInfo renderInfo)
    {
        if (_prewarmedModels.Remove(renderInfo.Key, out var prewarm))
            prewarm.Model.dispose();
    }

    public void clearPrewarm()
    {
        foreach (var prewarm in _prewarmedModels.Values)
            prewarm.Model.dispose();
        _prewarmedModels.Clear();
    }

    private void FinishPrewarm(RenderInfo renderInfo, object? param)
    {
        if (!_prewarmedModels.Remove(renderInfo.Key, out var prewarm))
            return;

        prewarm.Model.dispose();
        foreach (var callback in prewarm.Callbacks)
            callback?.Invoke(new LoadResult(new ResItem(), param));
    }

    private sealed record ModelPrewarmInfo(SLGBossModelObj Model, List<ResManager.LoadFinished?> Callbacks);
}
