namespace GameEngine.ResNS;

/// <summary>The result of saving a download.</summary>
internal enum SaveResult
{
    /// <summary>The content doesn't match the listed version.</summary>
    Refused,

    /// <summary>The content is valid, but it couldn't be written or another version is needed by now.</summary>
    NotWritten,
    Saved,
}
