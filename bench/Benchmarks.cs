namespace Bench;

/// <summary>The list of benchmarks, each under the name of its folder.</summary>
internal static class Benchmarks
{
    public static readonly (string Group, Action Run)[] All =
    [
    ];
}
