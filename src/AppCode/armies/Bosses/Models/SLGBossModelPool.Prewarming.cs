using GameEngine.ResNS;

namespace GameEngine.CharaSLG;

// Models that are loaded before any boss needs them.
public sealed partial class SLGBossModelPool
{
    private readonly Dictionary<string, ModelPrewarmInfo> _prewarmedModels = [];

    /// <summary>Gets a model ready. Nobody hears when that fails.</summary>
    /// <param name="onLoaded">Gets an empty item; the model stays here.</param>
    /// <param name="param">Handed back to all who wait for the look, when they are the first.</param>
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

    /// <summary>Nobody who waits for the look hears of it any more.</summary>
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
