namespace Platform;

/// <summary>How templates store and copy the values of a type.</summary>
internal enum SavedKind
{
    /// <summary>Stored only in members that have a <see cref="SavedAttribute"/>, and then like a record.</summary>
    None,

    /// <summary>Copied as is: numbers, strings, colors, and assets, which all copies share.</summary>
    Plain,

    /// <summary>A scene object or component. References within a copied tree point to the copies.</summary>
    Reference,
    Array,
    List,

    /// <summary>A class or struct with saved members.</summary>
    Record,
}
