using Plugins.Base;
using Plugins.UI;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>
/// Boots the game, both at startup and after a restart. The object survives the first scene change and is destroyed once the game runs.
/// </summary>
public sealed partial class Driver : Component, IStep
{
    public static string VERSION_CODE = "";

    public string versionCode = "";

    /// <summary>The game's variant, which has a folder of its own in "themepark".</summary>
    public string themeParkName = "slg";

    /// <summary>The variant for files that depend on the map.</summary>
    public string themeParkMapContent = "cn";

    /// <summary>Whether each start deletes earlier downloads.</summary>
    public bool isClearPersistentData;

    /// <summary>Whether to check the content server for updates.</summary>
    public bool isCheckUpdate = true;

    public bool isMiniPack;

    /// <summary>Full name of the component type that runs the game.</summary>
    public string STARTGAME_NAME = "GameEngine.Main.UMain";

    /// <summary>The canvas of the boot screen.</summary>
    public SceneObject? uDriverRoot;

    private CanvasScaler? _canvasScaler;

    /// <summary>The square background image; null if the scene has none.</summary>
    private UIRect? _background;

    /// <summary>Whether the package ships without some of the game's resources.</summary>
    public static bool IS_MINI_PACK
    {
        get => DriverConfig.isMiniPack;
        set => DriverConfig.isMiniPack = value;
    }

    void IStep.Step(in FrameTime time) => ScreenResizeHelper.Update();

    protected override void OnCreated()
    {
        VERSION_CODE = versionCode;
        DriverTPHelper.themeParkName = themeParkName;
        DriverTPHelper.themeParkMapContent = themeParkMapContent;
        if (isClearPersistentData)
            ClearPersistentCache();

        BaseLogger.currentLogLevels = GameConsole.Output != null
            ? BaseLogger.AllLevels
            : (int)(LogLevel.ERROR | LogLevel.EXCEPT | LogLevel.CRITICAL);
        IS_MINI_PACK = isMiniPack;
        DriverConfig.isCheckUpdate = isCheckUpdate;
        Engine.Current.TargetFrameRate = DriverConfig.defaultFrame;
        DriverConfig.TrackOrientation();
        InitCanvas();
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnStart() => StartCoroutine(RunBootSequence());

    private void InitCanvas()
    {
        if (uDriverRoot == null)
        {
            BaseLogger.Error("uDriverRoot not set!!!");
            return;
        }

        _canvasScaler = uDriverRoot.GetComponent<CanvasScaler>();
        if (_canvasScaler == null || uDriverRoot.Transform is not UIRect root)
        {
            BaseLogger.Error("uDriverRoot not have canvas component!!!");
            return;
        }

        _background = root.Find("PreBG") as UIRect;
        if (_background != null)
            CommonBG.Instance.AddBG(_background);       // after a restart, the image is already loaded
        UpdateCanvasScale();
        ScreenResizeHelper.AddCallback(UpdateCanvasScale);
    }

    private void UpdateCanvasScale()
    {
        var (width, height) = (DriverConfig.GameResolutionWidth, DriverConfig.GameResolutionHeight);
        var isFitWidth = ScreenResizeHelper.isFitWidth;
        _canvasScaler!.ReferenceResolution = new Vector2(width, height);
        _canvasScaler.HeightWeight = isFitWidth ? 0 : 1;
        if (_background == null)
            return;

        // Large enough for the screen in either orientation.
        var unit = isFitWidth ? (float)width / ScreenResizeHelper.width : (float)height / ScreenResizeHelper.height;
        var side = (int)(unit * Math.Max(ScreenResizeHelper.width, ScreenResizeHelper.height)) + 2;
        _background.SizeDelta = new Vector2(side);
    }
}
