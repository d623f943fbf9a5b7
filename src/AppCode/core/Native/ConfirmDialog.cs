namespace Plugins.Utils;

/// <summary>A dialog with two buttons, shown over the whole game.</summary>
/// <param name="OnAnswered">Must be called once, on any thread. The argument is true if the player chose the first button.</param>
public sealed record ConfirmDialog(string Title, string Message, string OkLabel, string CancelLabel, Action<bool> OnAnswered);
