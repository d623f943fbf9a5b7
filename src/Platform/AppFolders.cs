namespace Platform;

/// <summary>The folders that the app uses, as absolute paths.</summary>
/// <param name="Persistent">Kept between runs and updates.</param>
/// <param name="Package">Installed with the app; read-only.</param>
/// <param name="TemporaryCache">May be cleared at any time.</param>
public sealed record AppFolders(string Persistent, string Package, string TemporaryCache);
