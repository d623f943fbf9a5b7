using System.Collections;
using Plugins.Base;
using Plugins.Common;
using Plugins.Utils;

namespace Plugins.UI;

/// <summary>
/// The background image of the boot and loading screens. All backgrounds share one texture. If several images are loading, only the
/// last one requested is shown.
/// </summary>
[LuaVisible]
public sealed class CommonBG
{
    private readonly List<SceneObject> _backgrounds = [];
    private Texture2D? _texture;
    private object? _latestLoadToken;

    public static CommonBG Instance { get; } = new();

    /// <summary>Resets the state like <see cref="Destroy"/>, then loads an image.</summary>
    public void Init(string bgPath)
    {
        Destroy();
        Reload(bgPath);
    }

    /// <summary>Like <see cref="Init"/>, but the caller must start the returned coroutine.</summary>
    public IEnumerator CoroutineInit(string bgPath)
    {
        Destroy();
        return Load(bgPath);
    }

    /// <summary>Loads a new image. The current image stays visible until the new one is loaded.</summary>
    public void Reload(string bgPath) => BaseCoroutineHelper.Instance.StartCoroutine(Load(bgPath));

    /// <summary>Adds a background behind all other children of a parent.</summary>
    public SceneObject AddBG(Transform parent, CommonBgFitMode mode = CommonBgFitMode.FixedWidth)
    {
        var background = new SceneObject("CommonBG_go").AddComponent<CommonBGComponet>();
        background.Owner = this;
        background.SetParent(parent);
        background.SetTexture(_texture);
        _backgrounds.Add(background.SceneObject);
        return background.SceneObject;
    }

    /// <summary>Stops updating a background, which stays in the scene.</summary>
    public void RemoveBG(SceneObject bgGO) => _backgrounds.Remove(bgGO);

    public void DestroyBG(SceneObject? bgGO)
    {
        if (bgGO != null)
            bgGO.DestroyNow();
    }

    /// <summary>Stops updating all backgrounds, which stay in the scene, and destroys the texture.</summary>
    public void Destroy()
    {
        _backgrounds.Clear();
        _latestLoadToken = null;
        ReleaseTexture();
    }

    private IEnumerator Load(string path)
    {
        _latestLoadToken = new object();
        return LoadTexture(_latestLoadToken, path);
    }

    private IEnumerator LoadTexture(object loadToken, string path)
    {
        object? content = null;
        var isBundle = path.EndsWith(DriverCommPaths.ABFilePostfix, StringComparison.Ordinal);
        yield return WWWHelper.Load(
            PathUtils.ToABResFilePathForWWW(path),
            isBundle ? WWWHelper.ResType.AssetBundle : WWWHelper.ResType.Texture2D,
            (loaded, _) => content = loaded,
            static (url, error, kind) => BaseLogger.Error("CommonBG load failed ({0}, {1}, {2})", url, error, kind),
            autoUnload: false);

        if (content is Bundle bundle)
        {
            // Loaded asynchronously, since decoding a screen-sized image would stall a frame.
            var loading = bundle.LoadAsync(bundle.AssetNames.LastOrDefault(""));
            yield return loading;
            content = loading.Asset;
            bundle.Close(destroyAssets: false);
        }

        if (content != null)
            ApplyTexture(loadToken, content);
    }

    private void ApplyTexture(object loadToken, object content)
    {
        if (content is not Texture2D texture)
        {
            BaseLogger.Error("CommonBG load res not a texture ({0})", content.GetType());
            return;
        }

        if (loadToken != _latestLoadToken)
        {
            texture.DestroyNow();
            return;
        }

        ReleaseTexture();
        _texture = texture;
        foreach (var background in _backgrounds)
            background.GetComponent<CommonBGComponet>()!.SetTexture(texture);
    }

    private void ReleaseTexture()
    {
        if (_texture != null)
            _texture.DestroyNow();
        _texture = null;
    }

    /// <summary>Ignored: the image always covers the screen.</summary>
    public enum CommonBgFitMode
    {
        FixedWidth = 0,
        ShowAll = 1,
    }
}
