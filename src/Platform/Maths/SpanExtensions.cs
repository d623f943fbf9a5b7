namespace Platform;

internal static class SpanExtensions
{
    /// <summary>Returns the element at an index, or <paramref name="defaultValue"/> past the end.</summary>
    public static T GetValueOrDefault<T>(this ReadOnlySpan<T> values, int index, T defaultValue) =>
        index < values.Length ? values[index] : defaultValue;
}
