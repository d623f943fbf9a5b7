namespace GameEngine.ResNS;

/// <summary>What became of a download.</summary>
internal enum SaveResult
{
    /// <summary>Its bytes are not those of the listed version.</summary>
    Refused,

    /// <summary>It is sound but can't be written, or another version is wanted by now.</summary>
    NotWritten,
    Saved,
}
