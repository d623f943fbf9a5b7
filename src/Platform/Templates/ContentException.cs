using System.Reflection;

namespace Platform;

/// <summary>An error in a content file, with its location: file, object, component and field.</summary>
public sealed class ContentException(string location, string reason) : Exception($"{location}: {reason}")
{
    private string Location { get; } = location;

    private string Reason { get; } = reason;

    /// <summary>Puts an outer location in front of an error's own.</summary>
    /// <param name="separator">Text between the two locations.</param>
    internal static ContentException Wrap(string location, string separator, Exception error) => error switch
    {
        ContentException { Location: "" } inner => new ContentException(location, inner.Reason),
        ContentException inner => new ContentException(location + separator + inner.Location, inner.Reason),
        TargetInvocationException { InnerException: { } inner } => Wrap(location, separator, inner),
        _ => new ContentException(location, error.Message),
    };
}
