using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads up to three queued resources at a time. Starts at most one load per frame.</summary>
public sealed class DoTaskDispatcher(LoadTaskBatch _loadTaskBatch, ResCachePool _cachePool)
{
    private const int SlotCount = 3;

    private readonly LoadSlot[] _loadSlots = [.. Enumerable.Range(0, SlotCount).Select(static _ => new LoadSlot())];

    /// <summary>The requests whose callbacks are running. A callback can complete another load, so this is a stack.</summary>
    private readonly Stack<LoadTaskBatch.TaskSetInfo> _requestSetsBeingAnswered = [];

    public void Update()
    {
        if (FindIdleSlot() is not { } slot || _loadTaskBatch.PopTask() is not { } task)
            return;

        slot.LoadingPath = task.loadParam.resPath;
        if (task.isUpRICTypeLoad)
            UpgradeContent(task.loadParam);
        else
            Load(slot, task.loadParam);
    }

    /// <summary>Removes a callback from the requests that are being answered. Returns the number of canceled requests.</summary>
    public int CancelTask(string resPath, ResManager.LoadFinished? onLoaded)
    {
        var count = 0;
        foreach (var request in _requestSetsBeingAnswered.SelectMany(static set => set.reqs ?? []))
        {
            if (request.resPath != resPath || request.onLoaded == null || request.onLoaded != onLoaded)
                continue;

            GameLogger.Warning("[RM] on res({0}) Callback has cancel request({1})", resPath, onLoaded);
            request.onLoaded = null;
            count++;
        }

        return count;
    }

    private LoadSlot? FindIdleSlot()
    {
        foreach (var slot in _loadSlots)
        {
            if (!slot.IsBusy)
                return slot;
        }

        return null;
    }

    private void Load(LoadSlot slot, LoadParam request)
    {
        if (slot.Loader?.curBRLType != request.brType)
            slot.Loader = CreateLoader(request) ?? slot.Loader ?? new ABResCacheLoad();
        slot.Loader.BeginLoad(request.resPath, OnLoaded, request);
    }

    private static BasicResLoad? CreateLoader(LoadParam request)
    {
        if (request.brType is >= BaseResLoadType.BRLT_ResourceLoad and <= BaseResLoadType.BRLT_ABCacheLoad)
            return ResLoadConfig.GetResLoad(request.brType);

        GameLogger.Error("{0} baiscType:{1} is not correct", request.resPath, request.brType);
        return null;
    }

    /// <summary>Upgrades a cached item to a higher content type, using its open bundle.</summary>
    private void UpgradeContent(LoadParam request)
    {
        var item = _cachePool.OnlyGetResItem(request.resPath);
        GameLogger.Assert(item != null);
        if (item?.basicRes is EngineObject loaded)
        {
            var neededType = _loadTaskBatch.GetCurUpestRICType(request.resPath);
            item.ResSet(loaded, new ResSetParam(item, request.resPath, neededType, up: true), OnResSetted);
        }
        else
        {
            OnResSetted(new ResSetParam(item, request.resPath, request.ricType, up: true));
        }
    }

    private void OnLoaded(EngineObject? asset, object? param)
    {
        var request = (LoadParam)param!;
        var step = new ResSetParam(null, request.resPath, request.ricType, up: false);
        if (asset == null)
        {
            GameLogger.Error("{0} load error!!!", request.resPath);
            TaskOnLoaded(step);
            return;
        }

        step.resItem = new ResItem(request.permanentHold);
        step.resItem.UpdateRequestTime();
        step.ricType = _loadTaskBatch.GetCurUpestRICType(request.resPath);
        step.resItem.ResSet(asset, step, OnResSetted);
    }

    private void OnResSetted(ResSetParam rsParam)
    {
        var neededType = _loadTaskBatch.GetCurUpestRICType(rsParam.resPath);
        if (neededType != rsParam.ricType)
        {
            // A newer request needs a higher content type.
            if (rsParam.resItem?.basicRes is EngineObject loaded)
            {
                rsParam.ricType = neededType;
                rsParam.resItem.ResSet(loaded, rsParam, OnResSetted);
                return;
            }

            GameLogger.Error(
                "Up RICType Failed, AB already unload({0}:{1}->{2}), Logic continue",
                rsParam.resPath, (int)rsParam.ricType, (int)neededType);
        }

        TaskOnLoaded(rsParam);
    }

    /// <summary>Ends a task, successful or not: caches the item, frees the slot and answers the requests in order.</summary>
    private void TaskOnLoaded(ResSetParam rsParam)
    {
        var (path, item) = (rsParam.resPath, rsParam.resItem);
        ResUpRICTLoadHelper.Instance().EndUpRICTLoadTask(path);

        var set = _loadTaskBatch.PopTaskSetState(path);
        _requestSetsBeingAnswered.Push(set);
        if (item != null && set.isNeedCache && !rsParam.isUpRICTypeLoad)
            _cachePool.AddResItem(path, item);

        SetIdle(rsParam);
        if (set.reqs == null)
            GameLogger.Warning("{0} reqs should not be null", path);
        AnswerRequests(set.reqs ?? [], item);

        // Without a reference or a cache entry, nothing else would destroy the item.
        if (item is { isUnused: true, content: not null } && _cachePool.OnlyGetResItem(path) != item)
            item.Destroy();
        _requestSetsBeingAnswered.Pop();
    }

    private static void AnswerRequests(List<LoadParam> requests, ResItem? item)
    {
        for (var i = 0; i < requests.Count; i++)
        {
            // waitingCallerCount prevents a callback from destroying the item while others wait for it.
            var others = requests.Count - i - 1;
            item?.waitingCallerCount += others;
            requests[i].InvokeCallback(item);
            item?.waitingCallerCount -= others;
        }
    }

    private void SetIdle(ResSetParam rsParam)
    {
        var slot = Array.Find(_loadSlots, slot => slot.LoadingPath == rsParam.resPath);
        GameLogger.Assert(
            slot != null, "{0} TaskOnLoad not has brLoader(isUpRICTypeLoad:{1})", rsParam.resPath, rsParam.isUpRICTypeLoad);
        slot?.SetIdle();
    }

    /// <summary>A loader, and the path of the resource that it is loading.</summary>
    private sealed class LoadSlot
    {
        /// <summary>Reused for further loads of the same type.</summary>
        public BasicResLoad? Loader;

        /// <summary>Null while the slot is idle.</summary>
        public string? LoadingPath;

        public bool IsBusy => LoadingPath != null;

        public void SetIdle() => LoadingPath = null;
    }
}
