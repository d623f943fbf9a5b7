/// <summary>An error in a designer's script, with a message for the designer.</summary>
internal sealed class MapException(string message) : Exception(message);
