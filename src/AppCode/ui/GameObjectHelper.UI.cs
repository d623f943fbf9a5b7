using Plugins.Utils;

// Functions for UI elements.
public static partial class GameObjectHelper
{
    private static readonly int s_fixParamId = Shader.PropertyId("_Tex_FixParam");

    public static Vector2 getRectTransformSize(object? obj) =>
        GetUIRect(obj) is UIRect rect ? rect.SizeDelta : Vector2.Zero;

    public static void rectTransformSize(object? obj, float width, float height)
    {
        if (GetUIRect(obj) is UIRect rect)
            rect.SizeDelta = new Vector2(width, height);
    }

    public static void pivot(object? obj, float x, float y)
    {
        if (obj is SceneObject && GetUIRect(obj) is UIRect rect)
            rect.Pivot = new Vector2(x, y);
    }

    public static void anchoredPosition3D(object? obj, float x, float y, float z)
    {
        if (GetUIRect(obj) is UIRect rect)
            rect.AnchoredPosition3D = new Vector3(x, y, z);
    }

    public static void ForceRebuildLayoutImmediate(UIRect? rect) => Layout.RebuildNow(rect);

    /// <summary>Always returns an empty rectangle; kept for the scripts that call it.</summary>
    public static Rect GetUIWidgetPixelPos(object? obj) => default;

    public static void SetRawImageUVSize(RawImage? rimg, float w, float h)
    {
        if (rimg != null)
            rimg.UvRect = rimg.UvRect with { width = w, height = h };
    }

    public static void SetRawImageUVPos(RawImage? rimg, float x, float y)
    {
        if (rimg != null)
            rimg.UvRect = rimg.UvRect with { x = x, y = y };
    }

    public static void SetRawImageMatParam(RawImage? image, float x, float y, float z, float w)
    {
        if (image != null && image.Material != null)
            image.Material.SetVector(s_fixParamId, new Vector4(x, y, z, w));
    }

    /// <summary>Takes effect when the text's mesh is next rebuilt.</summary>
    public static void SetTopColor(TextGradient grad, Color color) => grad.topColor = color;

    /// <summary>Takes effect when the text's mesh is next rebuilt.</summary>
    public static void SetBottomColor(TextGradient grad, Color color) => grad.bottomColor = color;

    /// <summary>Does nothing; kept for the scripts.</summary>
    public static void RemoveAllUIEventListener(object? obj)
    {
    }

    /// <summary>Does nothing and never calls back; kept for the scripts.</summary>
    public static void LoadTexture(
        string url, WWWHelper.OnLoadSucceed? onLoadSucceed, WWWHelper.OnLoadFailed? onLoadFailed, bool isHold)
    {
    }

    private static UIRect? GetUIRect(object? obj) => obj switch
    {
        Graphic { IsDestroyed: false } graphic => graphic.UIRect,
        SceneObject { IsDestroyed: false } found => found.Transform as UIRect,
        _ => null,
    };
}
