namespace Desktop;

/// <summary>Thrown if the game can't start. The message is one sentence for the player.</summary>
internal sealed class StartException(string reason) : Exception(reason);
