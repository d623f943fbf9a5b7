namespace GameEngine.Utils;

/// <summary>Chances, places and packed numbers for the scripts.</summary>
[LuaVisible]
public static class MathUtils
{
    /// <summary>The whole number at so many percent of the way between two bounds.</summary>
    public static int getChanceFix(int percent, int fixMinBound, int fixMaxBound) =>
        fixMinBound + Numbers.Truncate((float)((fixMaxBound - fixMinBound) * percent) / 100);

    /// <param name="percent">0 to 1.</param>
    public static bool getChance(float percent) => Engine.Current.Random.Range(0f, 1f) <= percent;

    /// <param name="percent">0 to 100; 0 still succeeds once in a hundred times.</param>
    public static bool getChanceInt(int percent) => Engine.Current.Random.Range(0, 100) <= percent;

    /// <summary>A place on the ground at most so far from the centre along each axis.</summary>
    public static Vector3 getRandomPos(float amount)
    {
        var x = Engine.Current.Random.Range(-amount, amount);
        return new Vector3(x, 0, Engine.Current.Random.Range(-amount, amount));
    }

    /// <summary>Whether a target is in a box on the ground that reaches ahead of and behind its centre.</summary>
    /// <param name="range">How far the box reaches.</param>
    /// <param name="bodyRange">The target's own radius.</param>
    /// <param name="cutBack">Whether the box ends behind the centre.</param>
    public static bool isInBoxCheck(
        Vector3 targetPos, Vector3 center, Vector3 dir, float width, float range, float bodyRange, bool cutBack)
    {
        var ahead = new Vector3(dir.X, 0, dir.Z).ToDirection();
        var way = new Vector3(targetPos.X - center.X, 0, targetPos.Z - center.Z);
        if (Vector3.Cross(way, ahead).Length() > width * 0.5f + bodyRange)
            return false;

        var forward = Vector3.Dot(way, ahead);
        return !(cutBack && forward <= -bodyRange * 0.5f) && MathF.Abs(forward) < range + bodyRange;
    }

    /// <param name="angle">Degrees from the z axis towards x.</param>
    public static bool isInBoxCheck(
        Vector3 targetPos, Vector3 center, float angle, float width, float range, float bodyRange, bool cutBack)
    {
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(angle));
        return isInBoxCheck(targetPos, center, new Vector3(sin, 0, cos), width, range, bodyRange, cutBack);
    }

    public static ulong ConvertToULONG(uint front_value, uint back_value) => (ulong)front_value << 32 | back_value;

    /// <summary>The high half, then the low one.</summary>
    public static uint[] SplitULONG(ulong org_value) => [(uint)(org_value >> 32), (uint)org_value];

    /// <summary>Six digits without the "#"; transparency is left out.</summary>
    public static string toHexEncoding(Color color)
    {
        Color32 bytes = color;
        return $"{bytes.r:X2}{bytes.g:X2}{bytes.b:X2}";
    }

    /// <param name="c">3, 4, 6 or 8 hexadecimal digits without the "#"; anything else is white.</param>
    public static Color parseToColor(string? c) => HtmlColor.TryParse("#" + c, out var color) ? color : Color.White;
}
