/// <summary>Adds line renderers with the right width and material to objects.</summary>
[LuaVisible]
public static class LineRenderHelper
{
    private const float LineWidth = 0.33f;
    private const float WideLineWidth = 1;

    private const int DefaultRenderQueue = 3000;

    private static readonly int s_mapObjectLayer = Layers.IndexOf("MapObject");

    public static LineRenderer CreateLineRender(SceneObject obj, Color color) => CreateLineRender(obj, color, null);

    /// <summary>Adds a line renderer for circles to an object. If there is one already, only sets its color.</summary>
    /// <param name="onLoaded">Receives the material of a new line renderer, or null if it isn't loaded.</param>
    public static LineRenderer CreateLineRender(SceneObject obj, Color color, Action<EngineObject?>? onLoaded) =>
        Create(obj, color, PathLineMaterialCache.Linepoint3, onLoaded);

    /// <summary>
    /// Like <see cref="CreateLineRender(SceneObject, Color, Action{EngineObject?}?)"/>, but for boxes and the paths of characters.
    /// </summary>
    public static LineRenderer CreateLineRender2(SceneObject obj, Color color, Action<EngineObject?>? onLoaded) =>
        Create(obj, color, PathLineMaterialCache.Linepoint2, onLoaded);

    /// <summary>Creates a child object with a line through the given points.</summary>
    /// <param name="list">The points. W is ignored.</param>
    public static SceneObject CreateLineRenderEx(SceneObject obj, Color color, List<Vector4> list, bool useWorldSpace)
    {
        var line = AddChild<LineRenderer>(obj, $"line_path{list.Count}", Vector3.Zero);
        line.TextureMode = LineTextureMode.Tile;
        line.UsesWorldSpace = useWorldSpace;
        line.StartWidth = line.EndWidth = WideLineWidth;
        line.StartColor = line.EndColor = color;
        line.SharedMaterial = PathLineMaterialCache.Linepoint3;
        line.PointCount = list.Count;
        for (var i = 0; i < list.Count; i++)
            line.SetPoint(i, list[i].AsVector3());
        return line.SceneObject;
    }

    /// <summary>Creates a child object with a horizontal circle.</summary>
    /// <param name="draw_cnt">The number of segments.</param>
    /// <param name="render_queue">3000 for the default. Other values affect all lines with the same material.</param>
    public static SceneObject CreateCircleRender(SceneObject obj, Color color, Vector3 center, float radius, int draw_cnt, int render_queue)
    {
        var circle = AddChild<CircleLine>(obj, "circleRender", center);
        circle.radius = radius;
        circle.positionCount = draw_cnt;

        // Setting the axis calculates the points. Otherwise a circle with the default number of segments would appear a frame late.
        circle.right_circle_axis = true;
        circle.color = color;
        var line = circle.lineRender!;
        line.UsesWorldSpace = false;
        line.StartWidth = line.EndWidth = WideLineWidth;
        if (render_queue != DefaultRenderQueue && line.SharedMaterial != null)
            line.SharedMaterial.RenderQueue = render_queue;
        return circle.SceneObject;
    }

    private static T AddChild<T>(SceneObject parent, string name, Vector3 position) where T : Component, new()
    {
        // Add the component first: under an inactive parent, it would not be created until the parent is activated.
        var child = new SceneObject(name) { Layer = s_mapObjectLayer }.AddComponent<T>();
        child.Transform.SetParent(parent.Transform, false);
        child.Transform.LocalPosition = position;
        return child;
    }

    private static LineRenderer Create(SceneObject obj, Color color, Material? material, Action<EngineObject?>? onLoaded)
    {
        var line = obj.GetComponent<LineRenderer>();
        if (line == null)
        {
            line = obj.AddComponent<LineRenderer>();
            line.TextureMode = LineTextureMode.Tile;
            line.StartWidth = line.EndWidth = LineWidth;
            line.SharedMaterial = material;
            onLoaded?.Invoke(material);
        }

        line.StartColor = line.EndColor = color;
        return line;
    }
}
