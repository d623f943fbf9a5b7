namespace Desktop;

/// <summary>Why the game can't start, as one sentence for the player.</summary>
internal sealed class StartException(string reason) : Exception(reason);
