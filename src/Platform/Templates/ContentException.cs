using System.Reflection;

namespace Platform;

/// <summary>A mistake in a content file, with its place: file, object, component and field.</summary>
public sealed class ContentException(string place, string reason) : Exception($"{place}: {reason}")
{
    private string Place { get; } = place;

    private string Reason { get; } = reason;

    /// <summary>Puts an outer place before that of an error.</summary>
    /// <param name="separator">Stands between the two places.</param>
    internal static ContentException In(string place, string separator, Exception error) => error switch
    {
        ContentException { Place: "" } inner => new ContentException(place, inner.Reason),
        ContentException inner => new ContentException(place + separator + inner.Place, inner.Reason),
        TargetInvocationException { InnerException: { } inner } => In(place, separator, inner),
        _ => new ContentException(place, error.Message),
    };
}
