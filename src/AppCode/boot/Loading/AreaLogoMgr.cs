using System.Collections;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.UI;

/// <summary>A regional logo on the boot and loading screens. Currently no region has one.</summary>
public static class AreaLogoMgr
{
    public const string GO_NAME = "_AREA_LOGO";

    /// <summary>Whether the region has a logo.</summary>
    public static bool valid;

    public static string? assetPath;
    public static Sprite? sprite;
    public static Vector2 anchorMin;
    public static Vector2 anchorMax;
    public static Vector2 pivot;
    public static Vector2 anchoredPosition;
    public static Vector2 sizeDelta;

    /// <summary>Whether the game has tried to load the logo.</summary>
    public static bool inited { get; private set; }

    public static IEnumerator LoadTexture()
    {
        if (inited || !valid || assetPath == null || sprite != null)
            yield break;

        yield return SimpleLoader.LoadWWWData(
            assetPath, WWWHelper.ResType.AssetBundle, static (content, _) => CreateSprite(content),
            static (url, error, kind) => BaseLogger.Error("AreaLogo load failed ({0}, {1}, {2})", url, error, kind),
            null, isFindInPersistentDataPath: true);
        inited = true;
    }

    /// <summary>Adds the logo to a screen, or updates it there.</summary>
    public static void ApplyToTransform(Transform? parent)
    {
        if (!valid || sprite == null || parent == null)
            return;

        var logo = parent.Find(GO_NAME) is Transform existing ? existing.SceneObject : new SceneObject(GO_NAME);
        logo.Transform.SetParent(parent, keepWorldPosition: false);
        var rect = GetOrAddComponent<UIRect>(logo);
        (rect.LocalPosition, rect.LocalRotation, rect.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (anchorMin, anchorMax, pivot);
        (rect.AnchoredPosition, rect.SizeDelta) = (anchoredPosition, sizeDelta);
        GetOrAddComponent<Image>(logo).Sprite = sprite;
    }

    private static T GetOrAddComponent<T>(SceneObject target) where T : Component, new()
    {
        var component = target.GetComponent<T>();
        return component != null ? component : target.AddComponent<T>();
    }

    private static void CreateSprite(object content)
    {
        if (content is Texture2D texture)
            sprite = new Sprite(texture, new Rect(0, 0, texture.Width, texture.Height), Vector2.Zero);
        else
            BaseLogger.Error("AreaLogo load res not a texture ({0})", content.GetType());
    }
}
