using GameEngine.Utils;

namespace GameEngine.ResNS;

public sealed partial class ResItem
{
    private ResSetParam? _rsParam;
    private ResSetFinished? _onResSetted;

    /// <summary>Whether the content is still being created.</summary>
    internal bool isInSetting => _onResSetted != null;

    /// <summary>Creates the item's content from a loaded object, immediately or in a later frame. Replaces the current content.</summary>
    public void ResSet(EngineObject? obj, ResSetParam rsParam, ResSetFinished onResSetted)
    {
        _content?.UpdateStop();
        _rsParam = rsParam;
        _onResSetted = onResSetted;
        _content = MakeContent(rsParam);
        if (_content != null)
        {
            _content.BasicResSet(rsParam.resPath, obj, ContentSetFinished);
            return;
        }

        GameLogger.Error("{0} _content is null, delete load resource", rsParam.resPath);
        Unload(obj);
        ContentSetFinished(false);
    }

    [LuaVisible(false)]
    public void ContentSetFinished(bool setResult)
    {
        // Cleared first, since the callback may start the next step.
        var (param, callback) = (_rsParam, _onResSetted);
        (_rsParam, _onResSetted) = (null, null);
        GameLogger.Assert(callback != null);
        if (param == null || callback == null)
            return;

        if (!setResult)
        {
            param.resItem = null;

            // No caller receives a new item without content, so it must be destroyed here.
            if (!param.isUpRICTypeLoad)
                _content?.Destroy();
        }

        callback(param);
    }

    private static BaseContent? MakeContent(ResSetParam rsParam)
    {
        switch (rsParam.ricType)
        {
            case RIContentType.RICT_RESOBJ:
                return new ResObjContent();
            case RIContentType.RICT_AB:
                return new ABContent();
            case RIContentType.RICT_AB_RESOBJ:
                return new ABResObjContent();
            case RIContentType.RICT_AB_ASYNC_RESOBJ:
                return new ABAsyncResObjContent();
            default:
                GameLogger.Error(
                    "ResSet({0}) ricType({1}, {2}) Error", rsParam.resPath, rsParam.ricType, rsParam.isUpRICTypeLoad);
                return null;
        }
    }

    private static void Unload(EngineObject? obj)
    {
        if (obj is Bundle bundle)
            bundle.Close(destroyAssets: true);
        else if (obj is Asset asset)
            asset.DestroyNow();
    }
}
