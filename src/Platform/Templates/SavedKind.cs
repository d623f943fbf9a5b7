namespace Platform;

/// <summary>How templates treat the values of a type.</summary>
internal enum SavedKind
{
    /// <summary>Not stored, unless the member is marked; then as a record.</summary>
    None,

    /// <summary>Taken as it is: numbers, texts, colours, and assets, which copies share.</summary>
    Plain,

    /// <summary>A scene object or component; one inside the copied tree becomes its copy.</summary>
    Reference,
    Array,
    List,

    /// <summary>A class or structure with saved members of its own.</summary>
    Record,
}
