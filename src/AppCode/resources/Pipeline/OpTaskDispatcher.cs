using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Receives the requests. Answers them from the cache, or queues them once their dependencies are loaded.</summary>
public sealed partial class OpTaskDispatcher(ResDepender _resDepender, LoadTaskBatch _loadTaskBatch, ResCachePool _cachePool)
{
    public void AddTask(LoadParam loadParam)
    {
        GameLogger.Assert(loadParam.ricType != RIContentType.RICT_UNDEFINE);
        if (_cachePool.OnlyGetResItem(loadParam.resPath) is { } item)
            OpCacheResItemTask(loadParam, item);
        else
            CheckDepend(loadParam, null);
    }

    /// <summary>Cancels a callback's requests for a path and returns their number.</summary>
    public int CancelTask(string resPath, ResManager.LoadFinished? onLoaded)
    {
        var count = 0;
        foreach (var requests in _serving)
            count += requests.RemoveAll(request => request.resPath == resPath && request.onLoaded == onLoaded);
        if (_dependLoadDatas.TryGetValue(resPath, out var wait))
            count += wait.requestLoadParams.RemoveAll(request => request.onLoaded == onLoaded);

        // Requests that were made before another path depended on this one are only in _loadTaskBatch.
        return count > 0 && !_loadTaskBatch.HasRequest(resPath, onLoaded)
            ? count
            : count + _loadTaskBatch.CancelTask(resPath, onLoaded);
    }

    /// <summary>
    /// Cancels a load that hasn't started, if only this callback waits for it. Returns the number of canceled loads, 0 or 1.
    /// </summary>
    public int CancelWaitTask(string resPath, ResManager.LoadFinished? onLoaded) =>
        _dependLoadDatas.ContainsKey(resPath) ? 0 : _loadTaskBatch.CancelWaitTask(resPath, onLoaded);

    /// <summary>Answers a request with a cached item, or queues the item for a higher type of content.</summary>
    private void OpCacheResItemTask(LoadParam loadParam, ResItem item)
    {
        item.permanentHold = loadParam.permanentHold;
        var kind = item.GetContentType();
        if (kind == RIContentType.RICT_AB_SETERROR)
        {
            loadParam.Answer(null);
            return;
        }

        // The content may still be loading.
        if (kind >= loadParam.ricType && !item.isInSetting)
        {
            loadParam.Answer(item);
            return;
        }

        if (kind < loadParam.ricType)
        {
            GameLogger.Warning(
                "<color=red> {0} cache res need up RICType({1}->{2}) </color>",
                loadParam.resPath, (int)kind, (int)loadParam.ricType);
        }

        ResUpRICTLoadHelper.Instance().AddUpRICTLoadTask(loadParam.resPath, item);
        _loadTaskBatch.PushTask(loadParam, isUpRICType: true);
    }
}
