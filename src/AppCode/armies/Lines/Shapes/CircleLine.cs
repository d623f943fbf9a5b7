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
    private Vector3[] _unitCircle = [];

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

    private protected override LineRenderer CreateLine() => LineRenderHelper.CreateLineRender(SceneObject, color, OnMaterialLoaded);

    private protected override void Redraw()
    {
        if (_unitCircle.Length == 0)
        {
            PlacePoints();
            return;
        }

        ShowLine(true);
        lineRender!.PointCount = _unitCircle.Length;
        for (var i = 0; i < _unitCircle.Length; i++)
            lineRender.SetPoint(i, origin + _unitCircle[i] * radius);
    }

    private void PlacePoints()
    {
        var segments = Math.Min(positionCount, MaxSegments);
        _unitCircle = segments < 1 ? [] : new Vector3[segments + 1];
        for (var i = 0; i < _unitCircle.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i % segments) / segments);
            _unitCircle[i] = right_circle_axis ? new Vector3(cos, 0, -sin) : new Vector3(-sin, cos, 0);
        }
    }
}
