using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>
/// Receives the requests: serves them from the cache, or queues them once all that they depend on has loaded.
/// </summary>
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

    /// <summary>Takes a caller's requests for a path out and returns their number.</summary>
    public int CancelTask(string resPath, ResManager.LoadFinished? onLoaded)
    {
        var count = 0;
        foreach (var requests in _serving)
            count += requests.RemoveAll(request => request.resPath == resPath && request.onLoaded == onLoaded);
        if (_dependLoadDatas.TryGetValue(resPath, out var wait))
            count += wait.requestLoadParams.RemoveAll(request => request.onLoaded == onLoaded);

        // A path that another one needs since may have been asked for before.
        return count > 0 && !_loadTaskBatch.HasRequest(resPath, onLoaded)
            ? count
            : count + _loadTaskBatch.CancelTask(resPath, onLoaded);
    }

    /// <summary>Drops the load of a path if it has not begun and serves this caller only; returns 1 then.</summary>
    public int CancelWaitTask(string resPath, ResManager.LoadFinished? onLoaded) =>
        _dependLoadDatas.ContainsKey(resPath) ? 0 : _loadTaskBatch.CancelWaitTask(resPath, onLoaded);

    /// <summary>Serves a request from a loaded item, or queues a richer content for it.</summary>
    private void OpCacheResItemTask(LoadParam loadParam, ResItem item)
    {
        item.permanentHold = loadParam.permanentHold;
        var kind = item.GetContentType();
        if (kind == RIContentType.RICT_AB_SETERROR)
        {
            loadParam.Answer(null);
            return;
        }

        // The asset of a richer content may still be on its way.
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
