using Plugins.Common;
using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>Scales the UI to the window and notifies scripts when the orientation changes. Attached to the root canvas.</summary>
[LuaVisible]
public sealed class OrientationManager : UIComponent
{
    public const int PORTRAIT = 1;
    public const int LANDSCAPE = 3;
    public const int LANDSCAPE_LEFT = 3;
    public const int LANDSCAPE_RIGHT = 4;

    private static OrientationManager? s_instance;

    // The window size for which the canvas is scaled.
    private static int s_screenWidth;
    private static int s_screenHeight;

    private static CanvasScaler? s_canvasScaler;

    private UIRect? _uiRect;
    private Action<int, int>? _onRotate;

    /// <summary>Null if there is no root canvas.</summary>
    public static OrientationManager? Instance
    {
        get
        {
            Init();
            return s_instance;
        }
    }

    /// <summary><see cref="PORTRAIT"/> or <see cref="LANDSCAPE"/>, which includes a square screen.</summary>
    public int Orientation { get; private set; }

    public static void Init()
    {
        if (s_instance != null)
            return;

        GameConsole.Log("[OM] init");
        var canvas = SceneObject.Find("UIRoot/Canvas");
        if (canvas == null)
            return;

        s_instance = canvas.AddComponent<OrientationManager>();
        GameConsole.Log("[OM] init success");
    }

    /// <summary>Clears <see cref="Instance"/> without removing the component.</summary>
    public static void Release()
    {
        if (s_instance == null)
            return;

        s_instance = null;
        s_canvasScaler = null;
        GameConsole.Log("[OM] release success");
    }

    /// <summary>Sets the root canvas's scaler, which is then adapted to each new window size.</summary>
    [LuaVisible(false)]
    public static void SetCanvasScale(CanvasScaler? canvasScaler)
    {
        GameConsole.Log("[OM] set canvas scale");
        if (canvasScaler == null)
            return;

        s_canvasScaler = canvasScaler;
        UpdateCanvasScale(canvasScaler);
        GameConsole.Log("[OM] set canvas scale success");
    }

    /// <param name="onRotate">Called with the old and the new orientation.</param>
    public void SetOnRotate(Action<int, int>? onRotate)
    {
        GameConsole.Log("[OM] set on rotate");
        _onRotate = onRotate;
    }

    protected override void OnStart()
    {
        _uiRect = (UIRect)Transform;
        Orientation = DetectOrientation(_uiRect.Rect);
    }

    protected override void OnRectChanged()
    {
        if (_uiRect == null)
            return;

        GameConsole.Log($"[OM] before screenresizehelper update, {ScreenResizeHelper.width}, {ScreenResizeHelper.height}");
        ScreenResizeHelper.Update();
        UpdateScreenSize();

        var rect = _uiRect.Rect;
        GameConsole.Log($"[OM] Screen: {s_screenWidth}, {s_screenHeight}    Rect: {rect.width}, {rect.height}");
        var oldOrientation = Orientation;
        var orientation = DetectOrientation(rect);
        if (orientation == oldOrientation)
            return;

        GameConsole.Log($"[OM] trigger screen rotate to {orientation}");
        Orientation = orientation;
        _onRotate?.Invoke(oldOrientation, orientation);
    }

    private static void UpdateScreenSize()
    {
        var window = Engine.Current.Window;
        if ((window.Width, window.Height) == (s_screenWidth, s_screenHeight))
            return;

        (s_screenWidth, s_screenHeight) = (window.Width, window.Height);
        if (s_canvasScaler != null)
            UpdateCanvasScale(s_canvasScaler);
    }

    private static void UpdateCanvasScale(CanvasScaler scaler)
    {
        (s_screenWidth, s_screenHeight) = (ScreenResizeHelper.width, ScreenResizeHelper.height);
        var (width, height) = (DriverConfig.GameResolutionWidth, DriverConfig.GameResolutionHeight);
        scaler.ReferenceResolution = new Vector2(width, height);
        GameConsole.Log($"[OM] update canvas scale {width}, {height}");
        scaler.HeightWeight = ScreenResizeHelper.isFitWidth ? 0 : 1;
    }

    private static int DetectOrientation(Rect rect)
    {
        var result = rect.width < rect.height ? PORTRAIT : LANDSCAPE;
        var window = Engine.Current.Window;
        var screen = window.Width < window.Height ? "Portrait" : "LandscapeLeft";

        // Desktops have no orientation sensor.
        GameConsole.Log($"[OM] Rect: {result}, Screen: {screen}, DeviceOrientation: Unknown");
        return result;
    }
}
