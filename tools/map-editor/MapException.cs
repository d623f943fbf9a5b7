/// <summary>A mistake in a designer's file, told in a sentence.</summary>
internal sealed class MapException(string message) : Exception(message);
