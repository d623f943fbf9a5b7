using System.Collections;
using GameEngine.Utils;
using Plugins.Base;

namespace GameEngine.ResNS;

/// <summary>
/// Base class of the loaders. A loader can run only one load with a parameter at a time, since it stores the parameter in a field.
/// </summary>
public abstract class BasicResLoad(BaseResLoadType curBRLType)
{
    private object? _param;

    public BaseResLoadType curBRLType { get; } = curBRLType;

    /// <summary>Starts loading a resource. The callback is called once, with null after a failure.</summary>
    public Coroutine BeginLoad(string resPath, ResManager.SimLoadFinished onLoaded) => StartLoading(resPath, onLoaded);

    /// <param name="param">Passed to the callback.</param>
    public Coroutine BeginLoad(string resPath, ResManager.SimLoadWithParamFinished onLoadedWithParam, object? param)
    {
        _param = param;
        return StartLoading(resPath, onLoadedWithParam);
    }

    /// <param name="onLoadedDelegate">
    /// A <see cref="ResManager.SimLoadFinished"/> or <see cref="ResManager.SimLoadWithParamFinished"/>.
    /// </param>
    /// <param name="autoUnload">Whether to close a downloaded bundle after the callback. Assets loaded from it stay.</param>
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

    private Coroutine StartLoading(string resPath, Delegate onLoaded)
    {
        GameLogger.Assert(resPath.Length > 0);
        return BaseCoroutineHelper.Instance.StartCoroutine(
            ResManagerConfig.coroutineName, DoLoadInner(resPath, onLoaded, autoUnload: false));
    }
}
