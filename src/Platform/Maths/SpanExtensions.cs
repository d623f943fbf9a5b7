namespace Platform;

internal static class SpanExtensions
{
    /// <summary>Returns the element at an index, or <paramref name="missing"/> past the end.</summary>
    public static T GetValueOrDefault<T>(this ReadOnlySpan<T> values, int index, T missing) =>
        index < values.Length ? values[index] : missing;
}
