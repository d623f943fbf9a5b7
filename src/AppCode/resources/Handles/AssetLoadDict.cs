using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>Loads a list of assets from a bundle and provides them by name.</summary>
public class AssetLoadDict
{
    protected readonly Dictionary<string, EngineObject> _assetDict = [];

    private string _assetListFilePath = "";
    private LoadHandle? _onLoadHandle;
    private object? _param;
    private bool _keepsBundleOpen;

    /// <summary>The open bundle of the assets; null if it was closed or if a cached item owns it.</summary>
    private Bundle? _bundle;

    /// <summary>Whether the assets belong to a cached item, which may have other users.</summary>
    private bool _isShared;
    private ResItem? _item;
    private bool _isLoading;
    private bool _isLoaded;

    /// <summary>Loads the list directly, without its dependencies. Replaces the current list. Coroutines can wait for the result.</summary>
    /// <param name="needDependKeep">Whether the bundle stays open.</param>
    public Coroutine Load(string assetListFilePath, LoadHandle? onLoadHandle, bool needDependKeep, object? param)
    {
        Destroy();
        BeginLoad(assetListFilePath, onLoadHandle, needDependKeep, param);
        return ResManager.Instance.SimLoadAB(assetListFilePath, OnAssetListLoaded);
    }

    /// <summary>Uses the assets of an open bundle and takes ownership of it.</summary>
    public void SetRes(EngineObject? asset, string assetName, LoadHandle? onLoadHandle, bool needDependKeep, object? param)
    {
        BeginLoad(assetName, onLoadHandle, needDependKeep, param);
        var bundle = asset as Bundle;
        OnAssetListLoaded(bundle == null ? null : AssetBundleExtend.GetMainAsset(bundle, assetName), bundle);
    }

    public EngineObject? GetAsset(string key) => _assetDict.GetValueOrDefault(key);

    /// <summary>Returns null if the asset has another type.</summary>
    public T? GetAsset<T>(string key) where T : EngineObject => GetAsset(key) as T;

    public void DestroyAsset(string key)
    {
        if (_assetDict.Remove(key, out var asset) && asset != null)
            asset.DestroyNow();
    }

    /// <summary>Releases all assets. Another list can be loaded afterwards.</summary>
    public virtual void Destroy()
    {
        if (_isShared)
        {
            DependCancel();
            DependDestroy();
        }
        else
        {
            foreach (var asset in _assetDict.Values)
                asset.DestroyNow();
        }

        _assetDict.Clear();
        if (_bundle != null)
            _bundle.Close(destroyAssets: true);
        _bundle = null;
        _keepsBundleOpen = false;
        _isShared = false;
    }

    /// <summary>Loads the list through the cache, together with its dependencies. Replaces the current list.</summary>
    public void DependLoad(string assetListFilePath, LoadHandle? onLoadHandle, object? param)
    {
        Destroy();
        BeginLoad(assetListFilePath, onLoadHandle, keepBundle: false, param);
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

    /// <summary>Adds the assets of a loaded list and reports the result.</summary>
    protected virtual void OnResListLoaded(EngineObject? asset)
    {
        AddListedAssets(asset);
        ReportResult(asset != null);
    }

    protected virtual void OnAssetListLoaded(EngineObject? asset, Bundle? bundle)
    {
        KeepOrCloseBundle(bundle);
        OnResListLoaded(asset);
    }

    /// <summary>Keeps the bundle open or closes it, as requested with the load.</summary>
    protected void KeepOrCloseBundle(Bundle? bundle)
    {
        _bundle = _keepsBundleOpen ? bundle : null;
        if (!_keepsBundleOpen && bundle != null)
            bundle.Close(destroyAssets: false);
    }

    protected void Add(EngineObject? asset, string error, object? nameOrIndex)
    {
        if (asset == null)
            GameLogger.Error(error, _assetListFilePath, nameOrIndex);
        else
            _assetDict[asset.Name] = asset;
    }

    /// <summary>Ends the current load and calls its callback.</summary>
    protected void ReportResult(bool succeeded)
    {
        // Cleared first, since the callback may start the next load.
        var (handle, param) = (_onLoadHandle, _param);
        (_onLoadHandle, _param, _assetListFilePath) = (null, null, "");
        handle?.Invoke(succeeded, param);
    }

    private void BeginLoad(string path, LoadHandle? handle, bool keepBundle, object? param)
    {
        _isShared = false;
        _assetListFilePath = path;
        _onLoadHandle = handle;
        _keepsBundleOpen = keepBundle;
        _param = param;
    }

    private void AddListedAssets(EngineObject? asset)
    {
        if (asset is not SceneObject carrier || carrier.GetComponent<AssetList>() is not AssetList assets)
            return;

        for (var i = 0; i < assets.list.Length; i++)
            Add(assets.list[i], "{0} AssetList idx:{1} is null!", i);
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

    /// <param name="param">The value passed with the request.</param>
    public delegate void LoadHandle(bool result, object? param);
}
