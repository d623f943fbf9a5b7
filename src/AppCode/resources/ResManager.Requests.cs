using GameEngine.Utils;

namespace GameEngine.ResNS;

// Requests share their loads and items. A cached item is handed over before the call returns.
public sealed partial class ResManager
{
    /// <param name="param">Handed back with the result.</param>
    /// <param name="permanentHold">Whether the item stays cached without references.</param>
    public int LoadRes(
        string resPath, LoadFinished? onLoaded, object? param = null, LoadPriority prior = LoadPriority.Normal,
        bool permanentHold = false) =>
        LoadRes(new LoadParam(resPath, onLoaded, param, prior, permanentHold: permanentHold));

    public int LoadRes(LoadParam loadParam)
    {
        MainThread.Assert();
        loadParam.resPath = SafeResPathConvert(loadParam.resPath);
        _opTaskDispatcher.AddTask(loadParam);
        return 0;
    }

    /// <summary>Loads a resource into the cache for later.</summary>
    public int PreLoadRes(string resPath) => LoadRes(resPath, null);

    /// <summary>Hands over a text resource's text.</summary>
    public int LoadResString(string resPath, Action<string> onLoaded) => LoadText(resPath, text => onLoaded(text.Text));

    /// <summary>Hands over a text resource's bytes.</summary>
    public int LoadResBytes(string resPath, Action<byte[]> onLoaded) => LoadText(resPath, text => onLoaded(text.Bytes));

    /// <summary>Takes a caller's requests back and returns their number.</summary>
    public int CancelLoadRes(string resPath, LoadFinished? onLoaded)
    {
        resPath = SafeResPathConvert(resPath);
        return _opTaskDispatcher.CancelTask(resPath, onLoaded) + _doTaskDispatcher.CancelTask(resPath, onLoaded);
    }

    /// <summary>Drops a load that has not begun, if it serves this caller only; returns 1 then.</summary>
    public int CancelLoadResOnWaitTask(string resPath, LoadFinished? onLoaded) =>
        _opTaskDispatcher.CancelWaitTask(SafeResPathConvert(resPath), onLoaded);

    /// <summary>Gives a reference back; the item stays cached for a while.</summary>
    public void ReleaseResRef(string resPath)
    {
        resPath = ResPathConvert(resPath);
        if (_cachePool.OnlyGetResItem(resPath) is not { } item)
            return;

        item.ReleaseRef();
        GameLogger.Assert(item.refCount >= 0, "资源引用计数不应该降低到0以下 {0}", resPath);
    }

    /// <summary>Gives a reference back, and destroys the item if it was the last one.</summary>
    public int DelRes(string resPath)
    {
        if (_cachePool.OnlyGetResItem(ResPathConvert(resPath)) is { } item)
            DelRes(item);
        return 0;
    }

    /// <summary>Gives a reference back, and destroys the item if it was the last one.</summary>
    public int DelRes(ResItem item)
    {
        item.ReleaseRef();
        if (item.isUnused)
            _cachePool.RemoveResItem(item).Destroy();
        return 0;
    }

    private int LoadText(string resPath, Action<TextAsset> onLoaded) => LoadRes(resPath, result =>
    {
        try
        {
            onLoaded((TextAsset)result.item!.res!);
        }
        finally
        {
            result.item?.ReleaseRef();
        }
    });
}
