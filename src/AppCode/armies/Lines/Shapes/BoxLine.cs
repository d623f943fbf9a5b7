/// <summary>A rectangle on the ground.</summary>
[LuaVisible]
public sealed class BoxLine : LineBase
{
    /// <summary>The center of the rectangle.</summary>
    public Vector3 origin;

    /// <summary>The corners relative to the center. The first corner is repeated at the end.</summary>
    private readonly Vector3[] _corners = new Vector3[5];

    /// <summary>The size along x before the rotation, in world units.</summary>
    public float width
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The size along z before the rotation, in world units.</summary>
    public float height
    {
        get;
        set => Change(ref field, value);
    }

    /// <summary>The clockwise rotation in degrees.</summary>
    public int rotation
    {
        get;
        set => Change(ref field, value);
    }

    private bool HasSize => width > 0 && height > 0;

    private protected override void Redraw()
    {
        SetLineVisible(HasSize);
        if (!HasSize)
            return;

        lineRender!.PointCount = _corners.Length;
        for (var i = 0; i < _corners.Length; i++)
            lineRender.SetPoint(i, origin + _corners[i]);
    }

    private void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;

        field = value;
        if (HasSize)
            PlaceCorners();
    }

    private void PlaceCorners()
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(rotation));
        for (var i = 0; i < _corners.Length; i++)
        {
            var x = i is 1 or 2 ? width / 2 : -width / 2;
            var z = i is 2 or 3 ? height / 2 : -height / 2;
            _corners[i] = new Vector3(x * cos + z * sin, 0, -x * sin + z * cos);
        }
    }
}
