/// <summary>A horizontal or vertical circle.</summary>
[LuaVisible]
public sealed class CircleLine : LineBase
{
    /// <summary>Maximum number of segments. More would look the same and waste memory.</summary>
    private const int MaxSegments = 10_000;

    /// <summary>The center of the circle.</summary>
    public Vector3 origin;

    public float radius;

    /// <summary>The points of a circle with radius 1. The first point is repeated at the end.</summary>
    private Vector3[] _unitCirclePoints = [];

    /// <summary>The number of segments.</summary>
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

    /// <summary>Whether the circle is horizontal.</summary>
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

    private protected override LineRenderer CreateLineRenderer() => LineRenderHelper.CreateLineRender(SceneObject, color, OnMaterialLoaded);

    private protected override void Redraw()
    {
        if (_unitCirclePoints.Length == 0)
        {
            PlacePoints();
            return;
        }

        SetLineVisible(true);
        lineRender!.PointCount = _unitCirclePoints.Length;
        for (var i = 0; i < _unitCirclePoints.Length; i++)
            lineRender.SetPoint(i, origin + _unitCirclePoints[i] * radius);
    }

    private void PlacePoints()
    {
        var segments = Math.Min(positionCount, MaxSegments);
        _unitCirclePoints = segments < 1 ? [] : new Vector3[segments + 1];
        for (var i = 0; i < _unitCirclePoints.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i % segments) / segments);
            _unitCirclePoints[i] = right_circle_axis ? new Vector3(cos, 0, -sin) : new Vector3(-sin, cos, 0);
        }
    }
}
