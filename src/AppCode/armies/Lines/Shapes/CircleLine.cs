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
    private Vector3[] _unitCircle = [];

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

    private protected override LineRenderer MakeRibbon() => LineRenderHelper.CreateLineRender(SceneObject, color, OnMaterialLoaded);

    private protected override void Redraw()
    {
        if (_unitCircle.Length == 0)
        {
            PlacePoints();
            return;
        }

        ShowRibbon(true);
        lineRender!.PointCount = _unitCircle.Length;
        for (var i = 0; i < _unitCircle.Length; i++)
            lineRender.SetPoint(i, origin + _unitCircle[i] * radius);
    }

    private void PlacePoints()
    {
        var pieces = Math.Min(positionCount, MostPieces);
        _unitCircle = pieces < 1 ? [] : new Vector3[pieces + 1];
        for (var i = 0; i < _unitCircle.Length; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (i % pieces) / pieces);
            _unitCircle[i] = right_circle_axis ? new Vector3(cos, 0, -sin) : new Vector3(-sin, cos, 0);
        }
    }
}
