namespace Platform;

public sealed partial class UIRect
{
    /// <summary>Returns the corners in local space: lower left, upper left, upper right, lower right.</summary>
    public void GetLocalCorners(Span<Vector3> corners)
    {
        corners[0] = new Vector3(_rect.x, _rect.y, 0);
        corners[1] = new Vector3(_rect.x, _rect.YMax, 0);
        corners[2] = new Vector3(_rect.XMax, _rect.YMax, 0);
        corners[3] = new Vector3(_rect.XMax, _rect.y, 0);
    }

    /// <summary>Returns the corners in world space: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        GetLocalCorners(corners);
        var toWorld = LocalToWorld;
        for (var i = 0; i < 4; i++)
            corners[i] = Vector3.Transform(corners[i], toWorld);
    }

    /// <summary>Returns the bounding rectangle in the local space of another object.</summary>
    public Rect GetBoundsIn(Transform space)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        GetWorldCorners(corners);
        var toSpace = space.WorldToLocal;
        var min = new Vector3(float.MaxValue);
        var max = new Vector3(float.MinValue);
        foreach (var corner in corners)
        {
            var point = Vector3.Transform(corner, toSpace);
            min = Vector3.Min(min, point);
            max = Vector3.Max(max, point);
        }

        return new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }

    /// <summary>Mirrors the anchors and the position on one axis, within the parent. The children don't change.</summary>
    /// <param name="axis">0 horizontal, 1 vertical.</param>
    public void Mirror(int axis)
    {
        var (min, max) = (_anchorMin[axis], _anchorMax[axis]);
        _anchorMin[axis] = 1 - max;
        _anchorMax[axis] = 1 - min;
        _pivot[axis] = 1 - _pivot[axis];
        _anchoredPosition[axis] = -_anchoredPosition[axis];
        Place();
    }
}
