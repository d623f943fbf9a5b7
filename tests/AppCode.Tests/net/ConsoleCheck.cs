namespace AppCode.Tests.net;

internal static class ConsoleCheck
{
    /// <summary>Whether the console has written a message that begins with the text, on any thread.</summary>
    public static bool Heard(this TestGame game, string text)
    {
        lock (game.Messages)
            return game.Messages.Any(message => message.Text.StartsWith(text, StringComparison.Ordinal));
    }
}
