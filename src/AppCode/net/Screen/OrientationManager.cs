using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>Keeps the screens' scale right and tells the scripts when the screen turns; sits on the root canvas.</summary>
[LuaVisible]
public sealed class OrientationManager : UIComponent
{
    public const int PORTRAIT = 1;
    public const int LANDSCAPE = 3;
    public const int LANDSCAPE_LEFT = 3;
    public const int LANDSCAPE_RIGHT = 4;

    private static OrientationManager? s_Instance;
    private static int s_ScreenWidth;
    private static int s_ScreenHeight;
    private static CanvasScaler? s_CanvasScaler;

    private UIRect? m_RectTransform;
    private Action<int, int>? m_OnRotate;

    /// <summary>Made when first used; none without a root canvas.</summary>
    public static OrientationManager? Instance
    {
        get
        {
            Init();
            return s_Instance;
        }
    }

    /// <summary>One of the constants; a square screen is a landscape.</summary>
    public int Orientation { get; private set; }

    public static void Init()
    {
        if (s_Instance != null)
            return;

        GameConsole.Log("[OM] init");
        var canvas = SceneObject.Find("UIRoot/Canvas");
        if (canvas == null)
            return;

        s_Instance = canvas.AddComponent<OrientationManager>();
        GameConsole.Log("[OM] init success");
    }

    /// <summary>Forgets the component, which stays where it is.</summary>
    public static void Release()
    {
        if (s_Instance == null)
            return;

        s_Instance = null;
        s_CanvasScaler = null;
        GameConsole.Log("[OM] release success");
    }

    /// <summary>Takes over the root canvas's scaler.</summary>
    [LuaVisible(false)]
    public static void SetCanvasScale(CanvasScaler? canvasScaler)
    {
        GameConsole.Log("[OM] set canvas scale");
        if (canvasScaler == null)
            return;

        s_CanvasScaler = canvasScaler;
        UpdateCanvasScale(canvasScaler);
        GameConsole.Log("[OM] set canvas scale success");
    }

    /// <param name="onRotate">Receives the old and the new orientation.</param>
    public void SetOnRotate(Action<int, int>? onRotate)
    {
        GameConsole.Log("[OM] set on rotate");
        m_OnRotate = onRotate;
    }

    protected override void OnStart()
    {
        m_RectTransform = (UIRect)Transform;
        Orientation = DetectOrientation(m_RectTransform.Rect);
    }

    protected override void OnRectChanged()
    {
        if (m_RectTransform == null)
            return;

        GameConsole.Log($"[OM] before screenresizehelper update, {ScreenResizeHelper.width}, {ScreenResizeHelper.height}");
        ScreenResizeHelper.Update();
        FollowScreenSize();

        var rect = m_RectTransform.Rect;
        GameConsole.Log($"[OM] Screen: {s_ScreenWidth}, {s_ScreenHeight}    Rect: {rect.width}, {rect.height}");
        var old = Orientation;
        var orientation = DetectOrientation(rect);
        if (orientation == old)
            return;

        GameConsole.Log($"[OM] trigger screen rotate to {orientation}");
        Orientation = orientation;
        m_OnRotate?.Invoke(old, orientation);
    }

    private static void FollowScreenSize()
    {
        var window = Engine.Current.Window;
        if ((window.Width, window.Height) == (s_ScreenWidth, s_ScreenHeight))
            return;

        (s_ScreenWidth, s_ScreenHeight) = (window.Width, window.Height);
        if (s_CanvasScaler != null)
            UpdateCanvasScale(s_CanvasScaler);
    }

    private static void UpdateCanvasScale(CanvasScaler scaler)
    {
        var (width, height) = (DriverConfig.GameResolutionWidth, DriverConfig.GameResolutionHeight);
        scaler.ReferenceResolution = new Vector2(width, height);
        GameConsole.Log($"[OM] update canvas scale {width}, {height}");
        scaler.Match = ScreenResizeHelper.isFitWidth ? 0 : 1;
    }

    private static int DetectOrientation(Rect rect)
    {
        var result = rect.width < rect.height ? PORTRAIT : LANDSCAPE;
        var window = Engine.Current.Window;
        var screen = window.Width < window.Height ? "Portrait" : "LandscapeLeft";

        // A desktop doesn't know how it is held.
        GameConsole.Log($"[OM] Rect: {result}, Screen: {screen}, DeviceOrientation: Unknown");
        return result;
    }
}
