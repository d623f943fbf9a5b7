using System.Globalization;

namespace GameEngine.Utils;

/// <summary>Pseudorandom numbers from fixed tables. The same seed, ID and type give the same number on every device.</summary>
[LuaVisible]
public static partial class RandomUtils
{
    private static readonly DateTime s_epoch = new(1970, 1, 1);

    private static int s_seed;
    private static int s_lastKey;

    public static void InitSeed(int seed)
    {
        s_seed = seed;
        InitState();
    }

    public static void InitState() => s_lastKey = s_seed % 7;

    /// <summary>Returns a number from 1 to 100. The sum of ID, type and seed must not be negative.</summary>
    public static int GetRandom(int uid, int random_type) => NumbersTo100[(uid + random_type + s_seed) % 100];

    /// <summary>Returns a number from 1 to 1000. The sum of ID, type and seed must not be negative.</summary>
    public static int GetRandomK(int uid, int random_type)
    {
        var index = (uid + random_type + s_seed) % 1000;
        return NumbersTo1000[random_type % 2 == 0 ? index : 999 - index];
    }

    /// <summary>Returns the next number from 1 to 100.</summary>
    public static int GetRandomInt() => GetRandom(++s_lastKey, 0);

    /// <summary>Returns the next number from 0.01 to 1.</summary>
    public static float GetRandom() => GetRandomInt() / 100f;

    /// <summary>Milliseconds since 1970 in the device's local time.</summary>
    public static double GenTotalMillseconds() => (Engine.Current.Clock.LocalNow.DateTime - s_epoch).TotalMilliseconds;

    /// <summary>A numeric string that differs on every call, to bypass caches.</summary>
    public static string GetRandomVerStr() => string.Create(
        CultureInfo.InvariantCulture, $"{GenTotalMillseconds():F0}{Engine.Current.Random.Range(100000f, 999999f):F0}");
}
