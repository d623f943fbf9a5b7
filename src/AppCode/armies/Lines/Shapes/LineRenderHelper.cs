/// <summary>Gives objects lines that are ready to be drawn.</summary>
[LuaVisible]
public static class LineRenderHelper
{
    private const float Width = 0.33f;
    private const float WideWidth = 1;

    /// <summary>The queue that lines have anyway.</summary>
    private const int UsualQueue = 3000;

    private static readonly int s_layer = Layers.IndexOf("MapObject");

    public static LineRenderer CreateLineRender(SceneObject obj, Color color) => CreateLineRender(obj, color, null);

    /// <summary>Gives an object a line for circles and ways; one that it has already is only coloured.</summary>
    /// <param name="onLoaded">Hears of a new line's material, or that there is none.</param>
    public static LineRenderer CreateLineRender(SceneObject obj, Color color, Action<EngineObject?>? onLoaded) =>
        Create(obj, color, PathLineMaterialCache.Linepoint3, onLoaded);

    /// <summary>As <see cref="CreateLineRender(SceneObject, Color, Action{EngineObject?}?)"/>, for boxes and marches.</summary>
    public static LineRenderer CreateLineRender2(SceneObject obj, Color color, Action<EngineObject?>? onLoaded) =>
        Create(obj, color, PathLineMaterialCache.Linepoint2, onLoaded);

    /// <summary>Makes a line along points below an object.</summary>
    /// <param name="list">The fourth values aren't used.</param>
    public static SceneObject CreateLineRenderEx(SceneObject obj, Color color, List<Vector4> list, bool useWorldSpace)
    {
        var line = AddChild<LineRenderer>(obj, $"line_path{list.Count}", Vector3.Zero);
        line.TextureMode = LineTexture.Tile;
        line.UsesWorldSpace = useWorldSpace;
        line.StartWidth = line.EndWidth = WideWidth;
        line.StartColor = line.EndColor = color;
        line.SharedMaterial = PathLineMaterialCache.Linepoint3;
        line.PointCount = list.Count;
        for (var i = 0; i < list.Count; i++)
            line.SetPoint(i, list[i].AsVector3());
        return line.SceneObject;
    }

    /// <summary>Makes a flat circle below an object.</summary>
    /// <param name="draw_cnt">How many pieces make up the circle.</param>
    /// <param name="render_queue">3000 leaves it; another one is set for all lines of this material.</param>
    public static SceneObject CreateCircleRender(SceneObject obj, Color color, Vector3 center, float radius, int draw_cnt, int render_queue)
    {
        var circle = AddChild<CircleLine>(obj, "circleRender", center);
        circle.radius = radius;
        circle.positionCount = draw_cnt;

        // Places the points, else a circle of the usual count would come a frame late.
        circle.right_circle_axis = true;
        circle.color = color;
        var line = circle.lineRender!;
        line.UsesWorldSpace = false;
        line.StartWidth = line.EndWidth = WideWidth;
        if (render_queue != UsualQueue && line.SharedMaterial != null)
            line.SharedMaterial.RenderQueue = render_queue;
        return circle.SceneObject;
    }

    private static T AddChild<T>(SceneObject parent, string name, Vector3 place) where T : Component, new()
    {
        // Below a hidden parent the component would be created only when that is shown.
        var child = new SceneObject(name) { Layer = s_layer }.AddComponent<T>();
        child.Transform.SetParent(parent.Transform, false);
        child.Transform.LocalPosition = place;
        return child;
    }

    private static LineRenderer Create(SceneObject obj, Color color, Material? material, Action<EngineObject?>? onLoaded)
    {
        var line = obj.GetComponent<LineRenderer>();
        if (line == null)
        {
            line = obj.AddComponent<LineRenderer>();
            line.TextureMode = LineTexture.Tile;
            line.StartWidth = line.EndWidth = Width;
            line.SharedMaterial = material;
            onLoaded?.Invoke(material);
        }

        line.StartColor = line.EndColor = color;
        return line;
    }
}
