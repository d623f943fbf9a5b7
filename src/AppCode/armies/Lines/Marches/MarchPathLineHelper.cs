using GameEngine;

/// <summary>
/// Draws the paths of armies on the map: solid lines for marching armies, dotted lines for planned paths. Main thread only.
/// </summary>
[LuaVisible]
public sealed partial class MarchPathLineHelper
{
    private const float LineWidth = 0.45f;

    private const float MinUpdateInterval = 0.1f;

    private static readonly SessionSingleton<MarchPathLineHelper> s_instance =
        new(static () => new MarchPathLineHelper(), static lines => lines.Destroy(false));

    private static float s_updateInterval = MinUpdateInterval;

    private readonly LineClipper _clipper = new();
    private readonly LineRenderer?[] _borderLines = new LineRenderer?[4];
    internal bool debugFlag;

    private MarchPathLineHelper() => Init();

    public static MarchPathLineHelper instance => s_instance.Value;

    /// <summary>Seconds of real time between two updates of a line.</summary>
    public static float GetUpdateInterval() => s_updateInterval;

    public static void SetUpdateInterval(float interval) => s_updateInterval = Math.Max(interval, MinUpdateInterval);

    /// <summary>Sets the range of visible cells, to which lines are clipped.</summary>
    public void UpdateRenderView(int start_r, int start_c, int end_r, int end_c) => _clipper.SetVisibleArea(start_r, start_c, end_r, end_c);

    /// <summary>Returns red for an unknown type.</summary>
    public Color GetColor(int colorType) => colorType switch
    {
        1 => new Color(0.54f, 1, 0.24f),
        2 => new Color(0.96f, 0.4f, 0.33f),
        3 => new Color(0.31f, 0.66f, 1),
        4 => new Color(0.84f, 0.85f, 0.29f),
        5 => new Color(0.29f, 0.93f, 0.93f),
        6 => new Color(0.96f, 0.63f, 0.08f),
        7 => new Color(0.5f, 0.5f, 0.5f),
        11 => new Color(0.86f, 0.86f, 0.56f),
        _ => new Color(1, 0, 0),
    };

    /// <summary>Adds a line renderer for marches to an object, unless it has one.</summary>
    /// <param name="lineType">A value of <see cref="LineType"/>.</param>
    /// <param name="onLoaded">Receives the material of a new line renderer, or null if it isn't loaded.</param>
    public LineRenderer CreateLineRender(SceneObject obj, Color color, int lineType, Action<EngineObject?>? onLoaded)
    {
        var line = obj.GetComponent<LineRenderer>();
        if (line != null)
            return line;

        line = obj.AddComponent<LineRenderer>();
        line.StartColor = line.EndColor = color;
        ApplyStyle(line, lineType);
        onLoaded?.Invoke(line.SharedMaterial);
        return line;
    }

    /// <summary>Removes all lines.</summary>
    /// <param name="reInit">Whether to discard this instance as well. The next access creates a new one.</param>
    public void Destroy(bool reInit)
    {
        DestroySolidLine();
        DestroyDottedLine();
        DestroyMultiDottedLine();
        if (reInit && s_instance.ValueOrNull == this)
            s_instance.End();
    }

    /// <summary>Draws the edges at which march lines are clipped, if <see cref="debugFlag"/> is set.</summary>
    public void DrawBoarders()
    {
        if (!debugFlag)
            return;

        var corners = _clipper.Corners;
        for (var i = 0; i < _borderLines.Length; i++)
        {
            if (_borderLines[i] == null)
                _borderLines[i] = CreateLineRender(new SceneObject($"boarder{i}"), new Color(1, 0, 0), (int)LineType.Dotted, null);
            _borderLines[i]!.SetPoints([corners[i], corners[(i + 1) % corners.Length]]);
        }
    }

    internal static void ApplyStyle(LineRenderer line, int lineType)
    {
        line.TextureMode = lineType == (int)LineType.Dotted ? LineTextureMode.RepeatPerSegment : LineTextureMode.Tile;
        line.StartWidth = line.EndWidth = LineWidth;
        line.SharedMaterial = lineType switch
        {
            (int)LineType.Dotted => PathLineMaterialCache.Linepoint,
            (int)LineType.Solid => PathLineMaterialCache.Linepoint2,
            _ => line.SharedMaterial,
        };
    }

    /// <summary>Creates the parent objects, unless they exist. The scene may have destroyed them.</summary>
    private void Init()
    {
        if (_solidLineRoot == null)
            _solidLineRoot = new SceneObject("SolidLineRoot");
        if (_dottedLineRoot == null)
            _dottedLineRoot = new SceneObject("DottedLineRoot");
    }

    private static void Show(SceneObject? root, bool isShown)
    {
        if (root != null && root.ActiveSelf != isShown)
            root.SetActive(isShown);
    }

    private static bool IsShown(SceneObject? root) => root != null && root.ActiveInHierarchy;
}
