namespace Artwork;

/// <summary>Ends the build because a file of the game is invalid.</summary>
internal sealed class BuildException(string path, string reason) : Exception($"{path}: {reason}");
