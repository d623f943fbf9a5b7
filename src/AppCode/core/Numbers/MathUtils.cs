namespace GameEngine.Utils;

/// <summary>Random numbers, positions and conversions for the scripts.</summary>
[LuaVisible]
public static class MathUtils
{
    /// <summary>Interpolates between two integers and truncates the result.</summary>
    public static int getChanceFix(int percent, int fixMinBound, int fixMaxBound) =>
        fixMinBound + DeterministicMath.Truncate((float)((fixMaxBound - fixMinBound) * percent) / 100);

    /// <param name="percent">Probability from 0 to 1.</param>
    public static bool getChance(float percent) => Engine.Current.Random.Range(0f, 1f) <= percent;

    /// <param name="percent">Probability from 0 to 100. Even 0 succeeds once in a hundred times.</param>
    public static bool getChanceInt(int percent) => Engine.Current.Random.Range(0, 100) <= percent;

    /// <summary>A random position on the ground, up to <paramref name="amount"/> from the origin along each axis.</summary>
    public static Vector3 getRandomPos(float amount)
    {
        var x = Engine.Current.Random.Range(-amount, amount);
        return new Vector3(x, 0, Engine.Current.Random.Range(-amount, amount));
    }

    /// <summary>Whether a target overlaps a rectangle on the ground.</summary>
    /// <param name="range">Distance from the center to the front and back edges.</param>
    /// <param name="bodyRange">The target's radius.</param>
    /// <param name="cutBack">Whether to exclude targets behind the center.</param>
    public static bool isInBoxCheck(
        Vector3 targetPos, Vector3 center, Vector3 dir, float width, float range, float bodyRange, bool cutBack)
    {
        var forward = new Vector3(dir.X, 0, dir.Z).ToDirection();
        var offset = new Vector3(targetPos.X - center.X, 0, targetPos.Z - center.Z);
        if (Vector3.Cross(offset, forward).Length() > width * 0.5f + bodyRange)
            return false;

        var distance = Vector3.Dot(offset, forward);
        return !(cutBack && distance <= -bodyRange * 0.5f) && MathF.Abs(distance) < range + bodyRange;
    }

    /// <param name="angle">In degrees, from the z axis toward the x axis.</param>
    public static bool isInBoxCheck(
        Vector3 targetPos, Vector3 center, float angle, float width, float range, float bodyRange, bool cutBack)
    {
        var (sin, cos) = float.SinCosPi(angle / 180);       // exact at right angles
        return isInBoxCheck(targetPos, center, new Vector3(sin, 0, cos), width, range, bodyRange, cutBack);
    }

    public static ulong ConvertToULONG(uint front_value, uint back_value) => (ulong)front_value << 32 | back_value;

    /// <summary>Returns the upper 32 bits, then the lower 32 bits.</summary>
    public static uint[] SplitULONG(ulong org_value) => [(uint)(org_value >> 32), (uint)org_value];

    /// <summary>Six hexadecimal digits without "#". Alpha is ignored.</summary>
    public static string toHexEncoding(Color color)
    {
        Color32 bytes = color;
        return $"{bytes.r:X2}{bytes.g:X2}{bytes.b:X2}";
    }

    /// <param name="c">3, 4, 6 or 8 hexadecimal digits without "#". Anything else becomes white.</param>
    public static Color parseToColor(string? c) => HtmlColor.TryParse("#" + c, out var color) ? color : Color.White;
}
