using System.Collections;
using Plugins.Base;
using Plugins.Common;
using Plugins.Utils;

namespace Plugins.UI;

/// <summary>
/// The one picture behind all screens of boot and loading. A new picture shows on every background, and of several loads
/// the last one wins.
/// </summary>
[LuaVisible]
public sealed class CommonBG
{
    private readonly List<SceneObject> _backgrounds = [];
    private Texture2D? _picture;
    private object? _wantedLoad;

    /// <summary>Has no effect: the picture always covers the screen.</summary>
    public enum CommonBgFitMode
    {
        FixedWidth = 0,
        ShowAll = 1,
    }

    public static CommonBG Instance { get; } = new();

    /// <summary>Forgets picture and backgrounds and loads a new picture.</summary>
    public void Init(string bgPath)
    {
        Destroy();
        Reload(bgPath);
    }

    /// <summary>As <see cref="Init"/>, but as a task to wait for.</summary>
    public IEnumerator CoroutineInit(string bgPath)
    {
        Destroy();
        return Load(bgPath);
    }

    /// <summary>Loads a new picture; the present one stays until then.</summary>
    public void Reload(string bgPath) => BaseCoroutineHelper.Instance.StartCoroutine(Load(bgPath));

    /// <summary>Puts a background behind everything on a parent.</summary>
    public SceneObject AddBG(Transform parent, CommonBgFitMode mode = CommonBgFitMode.FixedWidth)
    {
        var background = new SceneObject("CommonBG_go").AddComponent<CommonBGComponet>();
        background.Owner = this;
        background.SetParent(parent);
        background.SetTexture(_picture);
        _backgrounds.Add(background.SceneObject);
        return background.SceneObject;
    }

    /// <summary>No longer changes a background, which stays.</summary>
    public void RemoveBG(SceneObject bgGO) => _backgrounds.Remove(bgGO);

    public void DestroyBG(SceneObject? bgGO)
    {
        if (bgGO != null)
            bgGO.DestroyNow();
    }

    /// <summary>Forgets the backgrounds, which stay, and gives up the picture.</summary>
    public void Destroy()
    {
        _backgrounds.Clear();
        _wantedLoad = null;
        ReleaseTexture();
    }

    private IEnumerator Load(string path)
    {
        _wantedLoad = new object();
        return LoadSteps(_wantedLoad, path);
    }

    private IEnumerator LoadSteps(object load, string path)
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
            // The picture is as large as the screen, so it is decoded beside the game.
            var picture = bundle.LoadAsync(bundle.AssetNames.LastOrDefault(""));
            yield return picture;
            content = picture.Asset;
            bundle.Close(destroyAssets: false);
        }

        if (content != null)
            Take(load, content);
    }

    private void Take(object load, object content)
    {
        if (content is not Texture2D texture)
        {
            BaseLogger.Error("CommonBG load res not a texture ({0})", content.GetType());
            return;
        }

        if (load != _wantedLoad)
        {
            texture.DestroyNow();
            return;
        }

        ReleaseTexture();
        _picture = texture;
        foreach (var background in _backgrounds)
            background.GetComponent<CommonBGComponet>()!.SetTexture(texture);
    }

    private void ReleaseTexture()
    {
        if (_picture != null)
            _picture.DestroyNow();
        _picture = null;
    }
}
