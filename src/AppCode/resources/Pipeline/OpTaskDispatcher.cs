using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Receives the requests. Answers them from the cache, or queues them once their dependencies are loaded.</summary>
public sealed class OpTaskDispatcher(ResDepender _resDepender, LoadTaskBatch _loadTaskBatch, ResCachePool _cachePool)
{
    /// <summary>The resources being loaded that have dependencies or are dependencies themselves, by path.</summary>
    private readonly Dictionary<string, DependTypeLoadData> _dependLoadDatas = [];

    /// <summary>The unanswered requests of the loads that are being completed. Callbacks may cancel any of them.</summary>
    private readonly List<List<LoadParam>> _requestsBeingAnswered = [];

    public void AddTask(LoadParam loadParam)
    {
        GameLogger.Assert(loadParam.ricType != RIContentType.RICT_UNDEFINE);
        if (_cachePool.OnlyGetResItem(loadParam.resPath) is { } item)
            OpCacheResItemTask(loadParam, item);
        else
            CheckDepend(loadParam, null);
    }

    /// <summary>Cancels the requests with this path and callback. Returns their number.</summary>
    public int CancelTask(string resPath, ResManager.LoadFinished? onLoaded)
    {
        var count = 0;
        foreach (var requests in _requestsBeingAnswered)
            count += requests.RemoveAll(request => request.resPath == resPath && request.onLoaded == onLoaded);
        if (_dependLoadDatas.TryGetValue(resPath, out var wait))
            count += wait.requestLoadParams.RemoveAll(request => request.onLoaded == onLoaded);

        // Requests that were made before another resource depended on this one are only in _loadTaskBatch.
        return count > 0 && !_loadTaskBatch.HasRequest(resPath, onLoaded)
            ? count
            : count + _loadTaskBatch.CancelTask(resPath, onLoaded);
    }

    /// <summary>
    /// Cancels a load that hasn't started, if only this callback waits for it. Returns the number of canceled loads, 0 or 1.
    /// </summary>
    public int CancelWaitTask(string resPath, ResManager.LoadFinished? onLoaded) =>
        _dependLoadDatas.ContainsKey(resPath) ? 0 : _loadTaskBatch.CancelWaitTask(resPath, onLoaded);

    /// <summary>Answers a request with a cached item, or queues the item for an upgrade of its content type.</summary>
    private void OpCacheResItemTask(LoadParam loadParam, ResItem item)
    {
        item.permanentHold = loadParam.permanentHold;
        var kind = item.GetContentType();
        if (kind == RIContentType.RICT_AB_SETERROR)
        {
            loadParam.InvokeCallback(null);
            return;
        }

        // The content may still be loading.
        if (kind >= loadParam.ricType && !item.isCreatingContent)
        {
            loadParam.InvokeCallback(item);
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

    /// <summary>Requests the missing dependencies of a resource. If there are none, queues the resource immediately.</summary>
    /// <param name="upData">The resource that depends on this one; null if a caller requested this one.</param>
    private void CheckDepend(LoadParam loadParam, DependLoadedData? upData)
    {
        var path = loadParam.resPath;
        if (_dependLoadDatas.TryGetValue(path, out var wait))
        {
            AddWaiter(wait, loadParam, upData);
            return;
        }

        var paths = loadParam.isDirectLoad ? null : _resDepender.GetResDepList(path);
        if (paths == null)
        {
            if (upData != null)
                AddWaiter(_dependLoadDatas[path] = new DependTypeLoadData(null), loadParam, upData);
            _loadTaskBatch.PushTask(loadParam);
            return;
        }

        // The caller is answered later, once the item has its dependencies.
        var work = upData != null
            ? loadParam
            : new LoadParam(loadParam) { onLoaded = OnDependTypeResLoaded, param = new DependTypeParam(path) };
        var data = new DependLoadedData(work, paths.Count);
        AddWaiter(_dependLoadDatas[path] = new DependTypeLoadData(data), loadParam, upData);

        var missing = new List<string>();
        foreach (var dependency in paths)
        {
            if (_cachePool.RequestResItem(dependency) is { } item)
                data.Add(item);
            else
                missing.Add(dependency);
        }

        if (missing.Count == 0)
            _loadTaskBatch.PushTask(work);
        foreach (var dependency in missing)
        {
            var request = LoadParam.ABLoadParam(dependency, OnDependTypeResLoaded, new DependTypeParam(dependency));
            request.loadPrior = loadParam.loadPrior;
            CheckDepend(request, data);
        }
    }

    private static void AddWaiter(DependTypeLoadData waiters, LoadParam loadParam, DependLoadedData? dependent)
    {
        if (dependent != null)
            waiters.upDatas.Add(dependent);
        else
            waiters.requestLoadParams.Add(loadParam);
    }

    /// <summary>Called when a resource in <see cref="_dependLoadDatas"/> has been loaded or failed to load.</summary>
    private void OnDependTypeResLoaded(LoadResult result)
    {
        var path = ((DependTypeParam)result.param!).Path;
        if (!_dependLoadDatas.Remove(path, out var wait))
        {
            GameLogger.Info("{0} has cancel load", path);
            result.item?.ReleaseRef();
            return;
        }

        _requestsBeingAnswered.Add(wait.requestLoadParams);
        if (result.item == null)
        {
            FailLoad(wait);
        }
        else if (wait.dnData?.HasDestroyedDependency == true)
        {
            _cachePool.RemoveResItem(result.item).Destroy();
            FailLoad(wait);
        }
        else
        {
            CompleteLoad(path, wait, result.item);
        }

        _requestsBeingAnswered.Remove(wait.requestLoadParams);
    }

    /// <param name="item">Includes a reference, which is released here.</param>
    private void CompleteLoad(string path, DependTypeLoadData waiters, ResItem item)
    {
        if (waiters.dnData != null)
            item.SetDependedResItems(waiters.dnData.dependResItems);

        foreach (var data in waiters.upDatas)
        {
            item.AddRef();
            AddDependency(item, data);
        }

        item.ReleaseRef();
        AnswerRequests(waiters, request =>
        {
            // waitingCallerCount prevents a callback from destroying the item while others wait for it.
            var others = waiters.requestLoadParams.Count;
            item.waitingCallerCount += others;
            OpCacheResItemTask(request, item);
            item.waitingCallerCount -= others;
        });
        if (item.isUnused && _cachePool.OnlyGetResItem(path) != item)
            item.Destroy();
    }

    private void AddDependency(ResItem item, DependLoadedData dependent)
    {
        if (dependent.HasFailed)
        {
            item.ReleaseRef();
            return;
        }

        dependent.Add(item);
        if (!dependent.IsComplete)
            return;

        var work = dependent.upResLoadParam;
        if (_cachePool.RequestResItem(work.resPath) is { } loaded)
            OnDependTypeResLoaded(new LoadResult(loaded, work.param));
        else
            _loadTaskBatch.PushTask(work);
    }

    /// <summary>Reports a failure to the callers and to the resources that depend on the failed one.</summary>
    private void FailLoad(DependTypeLoadData waiters)
    {
        waiters.dnData?.MarkFailed();
        foreach (var data in waiters.upDatas)
        {
            // Only the first failed dependency is reported, since the resource may have been requested again in the meantime.
            if (!data.HasFailed)
                data.upResLoadParam.InvokeCallback(null);
        }

        AnswerRequests(waiters, static request => request.InvokeCallback(null));
    }

    private void AnswerRequests(DependTypeLoadData waiters, Action<LoadParam> answer)
    {
        var requests = waiters.requestLoadParams;
        requests.Reverse();
        while (requests.Count > 0)
        {
            var request = requests[^1];
            requests.RemoveAt(requests.Count - 1);
            answer(request);
        }
    }

    /// <summary>Tells <see cref="OnDependTypeResLoaded"/> which resource was loaded.</summary>
    private sealed record DependTypeParam(string Path);
}

/// <summary>The requests and the resources that wait for a resource to load.</summary>
/// <param name="dnData">The resource's own dependencies; null if it has none.</param>
internal sealed class DependTypeLoadData(DependLoadedData? dnData)
{
    public readonly DependLoadedData? dnData = dnData;

    /// <summary>The resources that depend on this one.</summary>
    public readonly List<DependLoadedData> upDatas = [];

    public readonly List<LoadParam> requestLoadParams = [];
}
