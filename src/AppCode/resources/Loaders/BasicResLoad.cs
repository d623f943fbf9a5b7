using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>Turns a path into a loaded object. One load with a parameter at a time.</summary>
public abstract class BasicResLoad(BaseResLoadType curBRLType)
{
    private object? _param;

    public BaseResLoadType curBRLType { get; } = curBRLType;

    /// <summary>Starts the load, which ends in one call with the object or none.</summary>
    public FrameTask BeginLoad(string resPath, ResManager.SimLoadFinished onLoaded) => Begin(resPath, onLoaded);

    /// <param name="param">Handed back with the result.</param>
    public FrameTask BeginLoad(string resPath, ResManager.SimLoadWithParamFinished onLoadedWithParam, object? param)
    {
        _param = param;
        return Begin(resPath, onLoadedWithParam);
    }

    /// <param name="onLoadedDelegate">One of the two kinds that loads begin with.</param>
    /// <param name="autoUnload">Whether a downloaded bundle is closed after the call; what was taken from it stays.</param>
    public abstract IEnumerator DoLoadInner(string resPath, Delegate onLoadedDelegate, bool autoUnload);

    protected void CallOnLoadedDelegate(EngineObject? asset, Delegate onLoadedDelegate)
    {
        if (onLoadedDelegate is ResManager.SimLoadFinished onLoaded)
        {
            onLoaded(asset);
            return;
        }

        var withParam = onLoadedDelegate as ResManager.SimLoadWithParamFinished;
        GameLogger.Assert(withParam != null);
        withParam?.Invoke(asset, _param);
    }

    private FrameTask Begin(string resPath, Delegate onLoaded)
    {
        GameLogger.Assert(resPath.Length > 0);
        return BaseCoroutineHelper.Instance.StartCoroutine(
            ResManagerConfig.coroutineName, DoLoadInner(resPath, onLoaded, autoUnload: false));
    }
}
