namespace AppCode.Tests.net;

internal static class ConsoleCheck
{
    /// <summary>Whether any thread has logged a message that starts with this string.</summary>
    public static bool HasLogged(this TestGame game, string text)
    {
        lock (game.Messages)
            return game.Messages.Any(message => message.Text.StartsWith(text, StringComparison.Ordinal));
    }
}
