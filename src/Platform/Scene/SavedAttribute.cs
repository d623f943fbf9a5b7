namespace Platform;

/// <summary>
/// Marks a property or a private field that templates store and copies take over. Public fields are stored without it;
/// with false they are not.
/// </summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class SavedAttribute(bool saved = true) : Attribute
{
    public bool Saved { get; } = saved;
}
