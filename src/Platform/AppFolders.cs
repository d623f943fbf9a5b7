namespace Platform;

/// <summary>Where the app reads and writes; absolute paths without a closing slash.</summary>
/// <param name="Persistent">Kept between runs and updates.</param>
/// <param name="Package">Ships with the app; read only.</param>
/// <param name="TemporaryCache">May be emptied at any time.</param>
public sealed record AppFolders(string Persistent, string Package, string TemporaryCache);
