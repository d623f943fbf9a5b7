using System.Globalization;
using System.Text;

namespace LuaMon;

/// <summary>What a developer sends: one file or setting, in as many frames as it needs.</summary>
internal sealed class ConsoleTask(string id)
{
    /// <summary>Bytes of a frame, of its head, and of a whole task.</summary>
    public const int MostInFrame = 1 << 20;
    private const int HeadSize = 340;
    private const int MostInTask = 12 << 20;

    private readonly List<(int At, byte[] Bytes)> _chunks = [];
    private int _count;

    /// <summary>The task that a frame belongs to: the present one or a new one.</summary>
    public static ConsoleTask Of(ReadOnlySpan<byte> frame, ConsoleTask? present)
    {
        var taskId = ReadText(frame, 0, 40);
        return present?.Id == taskId ? present : new ConsoleTask(taskId);
    }

    public string Id => id;

    public string Command { get; private set; } = "";

    public string Path { get; private set; } = "";

    /// <summary>Takes a frame's part; the whole text once all parts are there. Bytes that are missing count as 0.</summary>
    public string? Add(ReadOnlySpan<byte> frame)
    {
        Command = ReadText(frame, 40, 10);
        ReadNumber(frame, 50);
        var total = ReadNumber(frame, 60);
        var length = Math.Clamp(ReadNumber(frame, 70), 0, MostInFrame - HeadSize);
        Path = ReadText(frame, 80, 260);
        if (length > MostInTask - _count)
            throw new InvalidDataException("a task is too long");

        if (frame.Length > HeadSize)
            _chunks.Add((_count, frame[HeadSize..Math.Min(frame.Length, HeadSize + length)].ToArray()));
        _count += length;
        return _count == total ? Join() : null;
    }

    private static int ReadNumber(ReadOnlySpan<byte> frame, int start) =>
        int.Parse(ReadText(frame, start, 10), CultureInfo.InvariantCulture);

    /// <summary>A text without the zeros after it; one of zeros alone is a single one.</summary>
    private static string ReadText(ReadOnlySpan<byte> frame, int start, int size)
    {
        var field = start < frame.Length ? frame[start..Math.Min(start + size, frame.Length)].TrimEnd((byte)0) : default;
        return field.IsEmpty ? "\0" : Encoding.UTF8.GetString(field);
    }

    private string Join()
    {
        var bytes = new byte[_count];
        foreach (var (at, chunk) in _chunks)
            chunk.CopyTo(bytes, at);
        return Encoding.UTF8.GetString(bytes);
    }
}
