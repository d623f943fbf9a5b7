using System.Globalization;
using System.Text;

namespace LuaMon;

/// <summary>A file or setting from a developer, which is sent in one or more frames.</summary>
internal sealed class ConsoleTask(string id)
{
    /// <summary>Maximum size of a frame, size of its header, and maximum size of a whole task, in bytes.</summary>
    public const int MaxFrameSize = 1 << 20;
    private const int HeaderSize = 340;
    private const int MaxTaskSize = 12 << 20;

    private readonly List<(int Offset, byte[] Bytes)> _chunks = [];
    private int _receivedByteCount;

    public string Id => id;

    public string Command { get; private set; } = "";

    public string Path { get; private set; } = "";

    /// <summary>Returns the task that a frame belongs to, which is the current task or a new one.</summary>
    public static ConsoleTask GetOrCreate(ReadOnlySpan<byte> frame, ConsoleTask? current)
    {
        var taskId = ReadString(frame, 0, 40);
        return current?.Id == taskId ? current : new ConsoleTask(taskId);
    }

    /// <summary>
    /// Adds the content of a frame. Returns the task's complete content after the last frame, otherwise null. Missing bytes count as 0.
    /// </summary>
    public string? Add(ReadOnlySpan<byte> frame)
    {
        Command = ReadString(frame, 40, 10);
        ReadNumber(frame, 50);      // must be a number, but isn't used
        var total = ReadNumber(frame, 60);
        var length = Math.Clamp(ReadNumber(frame, 70), 0, MaxFrameSize - HeaderSize);
        Path = ReadString(frame, 80, 260);
        if (length > MaxTaskSize - _receivedByteCount)
            throw new InvalidDataException("a task is too long");

        if (frame.Length > HeaderSize)
            _chunks.Add((_receivedByteCount, frame[HeaderSize..Math.Min(frame.Length, HeaderSize + length)].ToArray()));
        _receivedByteCount += length;
        return _receivedByteCount == total ? JoinChunks() : null;
    }

    private static int ReadNumber(ReadOnlySpan<byte> frame, int start) =>
        int.Parse(ReadString(frame, start, 10), CultureInfo.InvariantCulture);

    /// <summary>
    /// Reads a string without its trailing zero bytes. If the field is empty, returns a string with a single null character.
    /// </summary>
    private static string ReadString(ReadOnlySpan<byte> frame, int start, int size)
    {
        var field = start < frame.Length ? frame[start..Math.Min(start + size, frame.Length)].TrimEnd((byte)0) : default;
        return field.IsEmpty ? "\0" : Encoding.UTF8.GetString(field);
    }

    private string JoinChunks()
    {
        var bytes = new byte[_receivedByteCount];
        foreach (var (offset, chunk) in _chunks)
            chunk.CopyTo(bytes, offset);
        return Encoding.UTF8.GetString(bytes);
    }
}
