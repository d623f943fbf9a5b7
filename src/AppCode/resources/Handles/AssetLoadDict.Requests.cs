using GameEngine.ResNS;
using GameEngine.Utils;

// A list can also be loaded as a shared item, together with its dependencies.
public partial class AssetLoadDict
{
    private bool _isShared;
    private ResItem? _item;
    private bool _isLoading;
    private bool _isLoaded;

    /// <summary>Loads the list and its dependencies. Replaces the current list.</summary>
    public void DependLoad(string assetListFilePath, LoadHandle? onLoadHandle, object? param)
    {
        Destroy();
        Begin(assetListFilePath, onLoadHandle, keeps: false, param);
        _isShared = true;
        _isLoading = true;
        ResManager.Instance.LoadRes(assetListFilePath, OnDependLoaded, null, LoadPriority.High);
    }

    public void DependCancel()
    {
        if (!_isLoading)
            return;

        _isLoading = false;
        ResManager.Instance.CancelLoadRes(_assetListFilePath, OnDependLoaded);
    }

    public void DependDestroy()
    {
        if (!_isLoaded)
            return;

        _isLoaded = false;
        GameLogger.Assert(_item != null);
        _item?.ReleaseRef();
        _item = null;
    }

    private void OnDependLoaded(LoadResult lr)
    {
        if (!_isLoading)
        {
            lr.item?.ReleaseRef();
            return;
        }

        _isLoading = false;
        _item = lr.item;
        _isLoaded = _item != null;
        OnResListLoaded(_item?.res);
    }
}
