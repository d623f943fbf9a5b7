using Plugins.Base;
using Plugins.UI;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>
/// Brings the app from its first scene to the running game, and again after a restart of the game. Its object outlives the
/// first scene and ends when the game has taken over.
/// </summary>
public sealed partial class Driver : Component, IStep
{
    /// <summary>For a terminal that prints all that the game tells.</summary>
    private const int AllLevels = 63;

    public static string VERSION_CODE = "";

    public string versionCode = "";

    /// <summary>The variant of the game; the next one is that of what depends on the map.</summary>
    public string themeParkName = "slg";

    public string themeParkMapContent = "cn";

    /// <summary>Whether each start begins without earlier downloads.</summary>
    public bool isClearPersistentData;

    /// <summary>Whether the boot asks the content server for newer files.</summary>
    public bool isCheckUpdate = true;

    public bool isMiniPack;

    /// <summary>The component that takes over.</summary>
    public string STARTGAME_NAME = "GameEngine.Main.UMain";

    /// <summary>The canvas of the boot's own screen.</summary>
    public SceneObject? uDriverRoot;

    private CanvasScaler? _canvasScaler;

    /// <summary>A square behind everything; none if the scene has none.</summary>
    private UIRect? _preBG;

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

        BaseLogger.currentLogLevels = GameConsole.Output != null ? AllLevels : (int)(LogLevel.ERROR | LogLevel.EXCEPT | LogLevel.CRITICAL);
        IS_MINI_PACK = isMiniPack;
        DriverConfig.isCheckUpdate = isCheckUpdate;
        Engine.Current.TargetFrameRate = DriverConfig.defaultFrame;
        DriverConfig.FollowScreen();
        FindScreen();
        SceneObject.KeepAcrossScenes();
    }

    protected override void OnStart() => StartTask(OnStartSteps());

    private void FindScreen()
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

        _preBG = root.Find("PreBG") as UIRect;
        if (_preBG != null)
            CommonBG.Instance.AddBG(_preBG);    // a game that starts again has its picture already
        UpdateCanvasScale();
        ScreenResizeHelper.AddCallback(UpdateCanvasScale);
    }

    private void UpdateCanvasScale()
    {
        var (width, height) = (DriverConfig.GameResolutionWidth, DriverConfig.GameResolutionHeight);
        var isFitWidth = ScreenResizeHelper.isFitWidth;
        _canvasScaler!.ReferenceResolution = new Vector2(width, height);
        _canvasScaler.Match = isFitWidth ? 0 : 1;
        if (_preBG == null)
            return;

        // Large enough for the screen in either orientation.
        var unit = isFitWidth ? (float)width / ScreenResizeHelper.width : (float)height / ScreenResizeHelper.height;
        var side = (int)(unit * Math.Max(ScreenResizeHelper.width, ScreenResizeHelper.height)) + 2;
        _preBG.SizeDelta = new Vector2(side);
    }
}
