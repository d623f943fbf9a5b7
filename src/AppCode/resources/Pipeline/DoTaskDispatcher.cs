using GameEngine.Utils;

namespace GameEngine.ResNS;

/// <summary>Loads up to three queued resources at a time. Starts at most one load per frame.</summary>
public sealed partial class DoTaskDispatcher(LoadTaskBatch _loadTaskBatch, ResCachePool _cachePool)
{
    private const int SlotCount = 3;

    private readonly Slot[] _slots = [.. Enumerable.Range(0, SlotCount).Select(static _ => new Slot())];

    public void Update()
    {
        if (FindIdleSlot() is not { } slot || _loadTaskBatch.PopTask() is not { } task)
            return;

        slot.BusyPath = task.loadParam.resPath;
        if (task.isUpRICTypeLoad)
            Upgrade(task.loadParam);
        else
            Load(slot, task.loadParam);
    }

    private Slot? FindIdleSlot()
    {
        foreach (var slot in _slots)
        {
            if (!slot.IsBusy)
                return slot;
        }

        return null;
    }

    private void Load(Slot slot, LoadParam request)
    {
        if (slot.Loader?.curBRLType != request.brType)
            slot.Loader = MakeLoader(request) ?? slot.Loader ?? new ABResCacheLoad();
        slot.Loader.BeginLoad(request.resPath, OnLoaded, request);
    }

    private static BasicResLoad? MakeLoader(LoadParam request)
    {
        if (request.brType is >= BaseResLoadType.BRLT_ResourceLoad and <= BaseResLoadType.BRLT_ABCacheLoad)
            return ResLoadConfig.GetResLoad(request.brType);

        GameLogger.Error("{0} baiscType:{1} is not correct", request.resPath, request.brType);
        return null;
    }

    /// <summary>Creates a higher type of content from the open bundle of a cached item.</summary>
    private void Upgrade(LoadParam request)
    {
        var item = _cachePool.OnlyGetResItem(request.resPath);
        GameLogger.Assert(item != null);
        if (item?.basicRes is EngineObject loaded)
        {
            var wanted = _loadTaskBatch.GetCurUpestRICType(request.resPath);
            item.ResSet(loaded, new ResSetParam(item, request.resPath, wanted, up: true), OnResSetted);
        }
        else
        {
            OnResSetted(new ResSetParam(item, request.resPath, request.ricType, up: true));
        }
    }

    /// <summary>A loader and the path that it is loading.</summary>
    private sealed class Slot
    {
        /// <summary>Reused for further loads of the same type.</summary>
        public BasicResLoad? Loader;

        /// <summary>Null while the slot is idle.</summary>
        public string? BusyPath;

        public bool IsBusy => BusyPath != null;

        public void SetIdle() => BusyPath = null;
    }
}
