using GameEngine.Utils;

namespace GameEngine.ResNS;

// Requests for the same resource share one load and one cached item. If the item is cached already, the callback runs before the call
// returns.
public sealed partial class ResManager
{
    /// <param name="param">Passed to the callback with the result.</param>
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

    /// <summary>Loads a resource into the cache.</summary>
    public int PreLoadRes(string resPath) => LoadRes(resPath, null);

    /// <summary>Loads a text resource as a string.</summary>
    public int LoadResString(string resPath, Action<string> onLoaded) => LoadText(resPath, text => onLoaded(text.Text));

    /// <summary>Loads a text resource as bytes.</summary>
    public int LoadResBytes(string resPath, Action<byte[]> onLoaded) => LoadText(resPath, text => onLoaded(text.Bytes));

    /// <summary>Cancels a callback's requests and returns their number.</summary>
    public int CancelLoadRes(string resPath, LoadFinished? onLoaded)
    {
        resPath = SafeResPathConvert(resPath);
        return _opTaskDispatcher.CancelTask(resPath, onLoaded) + _doTaskDispatcher.CancelTask(resPath, onLoaded);
    }

    /// <summary>
    /// Cancels a load that hasn't started, if only this callback waits for it. Returns the number of canceled loads, 0 or 1.
    /// </summary>
    public int CancelLoadResOnWaitTask(string resPath, LoadFinished? onLoaded) =>
        _opTaskDispatcher.CancelWaitTask(SafeResPathConvert(resPath), onLoaded);

    /// <summary>Releases a reference. The item stays cached for a while.</summary>
    public void ReleaseResRef(string resPath)
    {
        resPath = ResPathConvert(resPath);
        if (_cachePool.OnlyGetResItem(resPath) is not { } item)
            return;

        item.ReleaseRef();
        GameLogger.Assert(item.refCount >= 0, "资源引用计数不应该降低到0以下 {0}", resPath);
    }

    /// <summary>Releases a reference and destroys the item if it was the last one.</summary>
    public int DelRes(string resPath)
    {
        if (_cachePool.OnlyGetResItem(ResPathConvert(resPath)) is { } item)
            DelRes(item);
        return 0;
    }

    /// <summary>Releases a reference and destroys the item if it was the last one.</summary>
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
