namespace Platform;

/// <summary>An immutable Hermite curve through keys sorted by time. Constant before the first key and after the last.</summary>
public sealed class Curve(params CurveKey[] keys)
{
    /// <summary>A straight line from (0, 0) to (1, 1).</summary>
    public static readonly Curve Linear = new(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1));

    private readonly CurveKey[] _keys = [.. keys.OrderBy(static key => key.time)];

    public ReadOnlySpan<CurveKey> Keys => _keys;

    public int KeyCount => _keys.Length;

    /// <summary>Returns the value at a time, or 0 if there are no keys.</summary>
    public float Evaluate(float time)
    {
        if (_keys.Length == 0)
            return 0;
        if (!(time > _keys[0].time))
            return _keys[0].value;
        if (time >= _keys[^1].time)
            return _keys[^1].value;

        var next = 1;
        while (_keys[next].time <= time)
            next++;
        return InterpolateHermite(_keys[next - 1], _keys[next], time);
    }

    private static float InterpolateHermite(in CurveKey from, in CurveKey to, float time)
    {
        var length = to.time - from.time;
        var t = (time - from.time) / length;
        var t2 = t * t;
        var t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * from.value
            + (t3 - 2 * t2 + t) * length * from.outTangent
            + (3 * t2 - 2 * t3) * to.value
            + (t3 - t2) * length * to.inTangent;
    }
}
