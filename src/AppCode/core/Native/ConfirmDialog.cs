namespace Plugins.Utils;

/// <summary>A question with two buttons that stands over the whole game.</summary>
/// <param name="Answer">To be called once, from any thread: whether the first button was chosen.</param>
public sealed record ConfirmDialog(string Title, string Message, string OkLabel, string CancelLabel, Action<bool> Answer);
