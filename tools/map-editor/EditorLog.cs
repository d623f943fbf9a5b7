using GameEngine.Utils;

/// <summary>Shows the log's errors, and with --log all of it.</summary>
internal sealed class EditorLog : IDisposable
{
    /// <summary>The counts, limits and full places that the generator and the map's files tell as errors.</summary>
    private static readonly string[] s_none = ["客户端资源数量", "客户端建筑数量", "服务器资源数据数量", "冗余数量", "]: --- "];

    private readonly bool _isWhole = Environment.GetEnvironmentVariable("VORHAL_LOG") != null;

    public EditorLog()
    {
        GameLogger.SetShowStackState(_isWhole);
        if (!_isWhole)
            GameConsole.Output = null;
        GameConsole.MessageWritten += Hear;
    }

    public int Errors { get; private set; }

    public void Dispose() => GameConsole.MessageWritten -= Hear;

    private void Hear(string text, string stack, MessageKind kind)
    {
        if (kind is not (MessageKind.Error or MessageKind.Exception) || s_none.Any(text.Contains))
            return;

        Errors++;
        if (!_isWhole)
            Console.Error.WriteLine(kind == MessageKind.Exception ? $"{text}\n{stack}" : text.TrimEnd());
    }
}
