/// <summary>A circle, flat on the ground or upright.</summary>
[LuaVisible]
public sealed class CircleLine : LineBase
{
    /// <summary>More of them look the same and would only take memory.</summary>
    private const int MostPieces = 10_000;

    /// <summary>The middle.</summary>
    public Vector3 origin;

    public float radius;

    /// <summary>The points of a circle of radius 1, the first one again at the end.</summary>
    private Vector3[] circleVec = [];

    /// <summary>How many pieces make up the circle.</summary>
    public int positionCount
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            PlacePoints();
        }
    }
        = 30;

    /// <summary>Whether it lies flat.</summary>
    public bool right_circle_axis
    {
        get;
        set
        {
            field = value;
            PlacePoints();
        }
    }
        = true;

    private protected override LineRenderer MakeRibbon() => LineRenderHelper.CreateLineRender(SceneObject, color, LoadMatSuccess);

    private protected override void onLateUpdate()
    {
        if (circleVec.Length == 0)
        {
            PlacePoints();
            return;
        }

        ShowRibbon(true);
        lineRender!.PointCount = circleVec.Length;
        for (var i = 0; i < circleVec.Length; i++)
            lineRender.SetPoint(i, origin + circleVec[i] * radius);
    }

    private void PlacePoints()
    {
        var pieces = Math.Min(positionCount, MostPieces);
        circleVec = pieces < 1 ? [] : new Vector3[pieces + 1];
        for (var i = 0; i < circleVec.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i % pieces) / pieces);
            circleVec[i] = right_circle_axis ? new Vector3(cos, 0, -sin) : new Vector3(-sin, cos, 0);
        }
    }
}
