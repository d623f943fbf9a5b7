using GameEngine.Utils;

namespace GameEngine.ResNS;

public sealed partial class DoTaskDispatcher
{
    /// <summary>The requests whose callbacks are running. A callback can complete another load, so this is a stack.</summary>
    private readonly Stack<LoadTaskBatch.TaskSetInfo> _serving = [];

    /// <summary>Removes a callback from the requests that are being answered. Returns the number of canceled requests.</summary>
    public int CancelTask(string resPath, ResManager.LoadFinished? onLoaded)
    {
        var count = 0;
        foreach (var request in _serving.SelectMany(static set => set.reqs ?? []))
        {
            if (request.resPath != resPath || request.onLoaded == null || request.onLoaded != onLoaded)
                continue;

            GameLogger.Warning("[RM] on res({0}) Callback has cancel request({1})", resPath, onLoaded);
            request.onLoaded = null;
            count++;
        }

        return count;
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
        var wanted = _loadTaskBatch.GetCurUpestRICType(rsParam.resPath);
        if (wanted != rsParam.ricType)
        {
            // A newer request needs a higher content type.
            if (rsParam.resItem?.basicRes is EngineObject loaded)
            {
                rsParam.ricType = wanted;
                rsParam.resItem.ResSet(loaded, rsParam, OnResSetted);
                return;
            }

            GameLogger.Error(
                "Up RICType Failed, AB already unload({0}:{1}->{2}), Logic continue",
                rsParam.resPath, (int)rsParam.ricType, (int)wanted);
        }

        TaskOnLoaded(rsParam);
    }

    /// <summary>Ends a task, successful or not: caches the item, frees the slot and answers the requests in order.</summary>
    private void TaskOnLoaded(ResSetParam rsParam)
    {
        var (path, item) = (rsParam.resPath, rsParam.resItem);
        ResUpRICTLoadHelper.Instance().EndUpRICTLoadTask(path);

        var set = _loadTaskBatch.PopTaskSetState(path);
        _serving.Push(set);
        if (item != null && set.isNeedCache && !rsParam.isUpRICTypeLoad)
            _cachePool.AddResItem(path, item);

        SetIdle(rsParam);
        if (set.reqs == null)
            GameLogger.Warning("{0} reqs should not be null", path);
        Serve(set.reqs ?? [], item);

        // Without a reference or a cache entry, nothing else would destroy the item.
        if (item is { isUnused: true, content: not null } && _cachePool.OnlyGetResItem(path) != item)
            item.Destroy();
        _serving.Pop();
    }

    private static void Serve(List<LoadParam> requests, ResItem? item)
    {
        for (var i = 0; i < requests.Count; i++)
        {
            // waitingCallers prevents a callback from destroying the item while others wait for it.
            var others = requests.Count - i - 1;
            item?.waitingCallers += others;
            requests[i].Answer(item);
            item?.waitingCallers -= others;
        }
    }

    private void SetIdle(ResSetParam rsParam)
    {
        var slot = Array.Find(_slots, slot => slot.BusyPath == rsParam.resPath);
        GameLogger.Assert(
            slot != null, "{0} TaskOnLoad not has brLoader(isUpRICTypeLoad:{1})", rsParam.resPath, rsParam.isUpRICTypeLoad);
        slot?.SetIdle();
    }
}
