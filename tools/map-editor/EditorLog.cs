using GameEngine.Utils;

/// <summary>Prints the errors in the log, or the whole log with --log.</summary>
internal sealed class EditorLog : IDisposable
{
    /// <summary>Messages that are logged as errors, but aren't: counts, limits, and missing space for resource points.</summary>
    private static readonly string[] s_ignored = ["客户端资源数量", "客户端建筑数量", "服务器资源数据数量", "冗余数量", "]: --- "];

    private readonly bool _isFullLog = Environment.GetEnvironmentVariable("VORHAL_LOG") != null;

    public EditorLog()
    {
        GameLogger.SetShowStackState(_isFullLog);
        if (!_isFullLog)
            GameConsole.Output = null;
        GameConsole.MessageWritten += OnMessage;
    }

    public int ErrorCount { get; private set; }

    public void Dispose() => GameConsole.MessageWritten -= OnMessage;

    private void OnMessage(string text, string stack, MessageKind kind)
    {
        if (kind is not (MessageKind.Error or MessageKind.Exception) || s_ignored.Any(text.Contains))
            return;

        ErrorCount++;
        if (!_isFullLog)
            Console.Error.WriteLine(kind == MessageKind.Exception ? $"{text}\n{stack}" : text.TrimEnd());
    }
}
