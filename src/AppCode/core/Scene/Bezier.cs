namespace GameEngine.Utils;

/// <summary>A cubic Bezier curve whose end can move. The control points are offsets from the start and the end.</summary>
internal sealed class Bezier
{
    public Vector3 p0;
    public Vector3 p1;
    public Vector3 p2;
    public Vector3 p3;

    private Vector3 _a;
    private Vector3 _b;
    private Vector3 _c;
    private (Vector3, Vector3, Vector3, Vector3) _lastControlPoints;

    public Bezier(Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) => (this.p0, this.p1, this.p2, this.p3) = (p0, p1, p2, p3);

    /// <summary>Creates a curve with a random bend.</summary>
    /// <param name="ingore_z">Whether the curve lies in the x-y plane, as in the UI.</param>
    /// <param name="min_dist_percent">
    /// Minimum distance from the start to the control point, as a fraction of the distance from the start to the end.
    /// </param>
    /// <param name="min_angle">Minimum angle of the bend in degrees.</param>
    public Bezier(
        Vector3 begin_pos, Vector3 end_pos, bool ingore_z,
        float min_dist_percent, float max_dist_percent, float min_angle, float max_angle)
    {
        p0 = begin_pos;
        p3 = end_pos;
        var end = ingore_z ? end_pos with { Z = begin_pos.Z } : end_pos;
        var random = Engine.Current.Random;
        var distance = Math.Max(
            ingore_z ? 0.2f : 2f,
            Vector3.Distance(begin_pos, end) * random.Range(min_dist_percent, max_dist_percent));
        var angle = random.Range(min_angle, max_angle);
        var axis = ingore_z
            ? new Vector3(0, 0, end_pos.X >= begin_pos.X ? 1 : -1)
            : new Vector3(end_pos.Z >= begin_pos.Z ? -1 : 1, 0, 0);

        p1 = Vector3.Transform((end - begin_pos).ToDirection() * distance, Quaternion.AngleAxis(angle, axis));
        if (ingore_z)
            p1.Z = begin_pos.Z;
        else
            p1.Y += distance * MathF.Tan((float)(angle * Math.PI / 180));
    }

    /// <param name="t">0 is the start, 1 the end.</param>
    public Vector3 GetPointAtTime(float t)
    {
        CheckConstant();
        var square = t * t;
        return p0 + (_a * (square * t) + _b * square + _c * t);
    }

    private void CheckConstant()
    {
        if (_lastControlPoints == (p0, p1, p2, p3))
            return;

        _lastControlPoints = (p0, p1, p2, p3);
        var first = p0 + p1;
        var second = p3 + p2;
        _c = 3 * (first - p0);
        _b = 3 * (second - first) - _c;
        _a = p3 - p0 - _c - _b;
    }
}
