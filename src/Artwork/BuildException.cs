namespace Artwork;

/// <summary>An error in the game folder that ends the build.</summary>
internal sealed class BuildException(string path, string reason) : Exception($"{path}: {reason}");
