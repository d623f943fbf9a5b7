namespace Platform;

/// <summary>
/// Marks a property or private field that is stored in templates and copied with
/// the object. Public fields don't need it; <c>[Saved(false)]</c> excludes them.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class SavedAttribute(bool isSaved = true) : Attribute
{
    public bool IsSaved { get; } = isSaved;
}
