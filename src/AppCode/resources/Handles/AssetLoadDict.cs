using GameEngine.ResNS;
using GameEngine.Utils;

/// <summary>Loads a bundle that lists assets, and finds them by their names.</summary>
public partial class AssetLoadDict
{
    protected readonly Dictionary<string, EngineObject> _assetDict = [];

    private string _assetListFilePath = "";
    private LoadHandle? _onLoadHandle;
    private object? _param;
    private bool _keepsBundle;

    /// <summary>The bundle of a direct load that stays open.</summary>
    private Bundle? _bundle;

    /// <param name="param">The caller's own value.</param>
    public delegate void LoadHandle(bool result, object? param);

    /// <summary>Loads the list's bundle directly, in place of what was loaded before; tasks can wait for it.</summary>
    /// <param name="needDependKeep">Whether the bundle stays open.</param>
    public FrameTask Load(string assetListFilePath, LoadHandle? onLoadHandle, bool needDependKeep, object? param)
    {
        Destroy();
        Begin(assetListFilePath, onLoadHandle, needDependKeep, param);
        return ResManager.Instance.SimLoadAB(assetListFilePath, OnAssetListLoaded);
    }

    /// <summary>Takes the assets of an open bundle, which belongs to this list from now on.</summary>
    public void SetRes(EngineObject? asset, string assetName, LoadHandle? onLoadHandle, bool needDependKeep, object? param)
    {
        Begin(assetName, onLoadHandle, needDependKeep, param);
        var bundle = asset as Bundle;
        OnAssetListLoaded(bundle == null ? null : AssetBundleExtend.GetMainAsset(bundle, assetName), bundle);
    }

    public EngineObject? GetAsset(string key) => _assetDict.GetValueOrDefault(key);

    /// <summary>None for an asset of another kind.</summary>
    public T? GetAsset<T>(string key) where T : EngineObject => GetAsset(key) as T;

    public void DestroyAsset(string key)
    {
        if (_assetDict.Remove(key, out var asset) && asset != null)
            asset.DestroyNow();
    }

    /// <summary>Gives back all assets; the list can load again.</summary>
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
        _keepsBundle = false;
        _isShared = false;
    }

    /// <summary>Takes the assets out of a loaded list.</summary>
    protected virtual void OnResListLoaded(EngineObject? asset)
    {
        FillFromList(asset);
        TellHandle(asset != null);
    }

    protected virtual void OnAssetListLoaded(EngineObject? asset, Bundle? bundle)
    {
        Keep(bundle);
        OnResListLoaded(asset);
    }

    /// <summary>Holds on to a bundle or closes it, as the caller wants.</summary>
    protected void Keep(Bundle? bundle)
    {
        _bundle = _keepsBundle ? bundle : null;
        if (!_keepsBundle && bundle != null)
            bundle.Close(destroyAssets: false);
    }

    protected void Add(EngineObject? asset, string error, object? place)
    {
        if (asset == null)
            GameLogger.Error(error, _assetListFilePath, place);
        else
            _assetDict[asset.Name] = asset;
    }

    /// <summary>Ends a load.</summary>
    protected void TellHandle(bool result)
    {
        // The caller may begin the next load.
        var (handle, param) = (_onLoadHandle, _param);
        (_onLoadHandle, _param, _assetListFilePath) = (null, null, "");
        handle?.Invoke(result, param);
    }

    private void Begin(string path, LoadHandle? handle, bool keeps, object? param)
    {
        _isShared = false;
        _assetListFilePath = path;
        _onLoadHandle = handle;
        _keepsBundle = keeps;
        _param = param;
    }

    private void FillFromList(EngineObject? asset)
    {
        if (asset is not SceneObject carrier || carrier.GetComponent<AssetList>() is not AssetList assets)
            return;

        for (var i = 0; i < assets.list.Length; i++)
            Add(assets.list[i], "{0} AssetList idx:{1} is null!", i);
    }
}
