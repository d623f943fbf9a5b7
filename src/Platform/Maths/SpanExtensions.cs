namespace Platform;

internal static class SpanExtensions
{
    /// <summary>The value at a place, or another one behind the end.</summary>
    public static T At<T>(this ReadOnlySpan<T> values, int index, T missing) => index < values.Length ? values[index] : missing;
}
