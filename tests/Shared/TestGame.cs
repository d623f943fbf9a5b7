using System.Diagnostics;

namespace TestTools;

/// <summary>
/// An engine without sound, and usually without rendering. Its time moves by whole frames, and it records the console's messages.
/// </summary>
public sealed class TestGame : IDisposable
{
    public const double FrameSeconds = 1.0 / 64;

    /// <summary>The default language of the player's system, which no game supports.</summary>
    public const string Language = "xx";

    private const string MemoryFolder = "/dev/shm";

    /// <summary>The running game. If the constructor of a test fails, nobody disposes its game, so the next one does.</summary>
    private static TestGame? s_running;

    /// <summary>In memory if possible, since creating folders on a disk takes milliseconds per test.</summary>
    private readonly string _folder = Path.Combine(
        Directory.Exists(MemoryFolder) ? MemoryFolder : Path.GetTempPath(), $"vorhal-test-{Guid.NewGuid():N}");

    /// <param name="graphics">Null disables rendering.</param>
    /// <param name="language">The language of the player's system.</param>
    public TestGame(GraphicsDevice? graphics = null, string language = Language)
    {
        s_running?.Dispose();
        GameConsole.Output = null;
        GameConsole.MessageWritten += OnMessage;
        foreach (var name in new[] { "persistent", "package", "cache" })
            Directory.CreateDirectory(Path.Combine(_folder, name));

        Engine = new Engine(new EngineOptions
        {
            Window = Window,
            Graphics = graphics ?? GraphicsDevice.CreateNull(),
            Time = Time,
            Language = language,
            Folders = new AppFolders(
                Path.Combine(_folder, "persistent"), Path.Combine(_folder, "package"), Path.Combine(_folder, "cache")),
        });
        s_running = this;
    }

    /// <summary>Raised before the engine is disposed, even if the constructor of the test has failed.</summary>
    public event Action? Ended;

    public ManualTime Time { get; } = new();

    public HeadlessWindow Window { get; } = new();

    public Engine Engine { get; }

    /// <summary>All console messages, oldest first.</summary>
    public List<(MessageKind Kind, string Text)> Messages { get; } = [];

    /// <summary>Runs frames of 1/64 second.</summary>
    public void RunFrames(int count = 1)
    {
        for (var i = 0; i < count; i++)
        {
            Time.Advance(FrameSeconds);
            Engine.RunFrame();
        }
    }

    /// <summary>Sends all input within one frame.</summary>
    public void Send(params ReadOnlySpan<Action<IInputSink>> input)
    {
        foreach (var change in input)
            Window.PendingEvents.Enqueue(change);
        RunFrames();
    }

    /// <summary>Runs frames until a condition is met. Fails after two minutes of real time, since the machine may be busy.</summary>
    /// <param name="speed">The speed of the game's time relative to real time. Above 1, other threads may be too slow for timeouts.</param>
    public void RunFramesUntil(Func<bool> condition, double speed = 1)
    {
        var start = Stopwatch.GetTimestamp();
        var passed = TimeSpan.Zero;
        while (!condition())
        {
            Thread.Yield();
            var now = Stopwatch.GetElapsedTime(start);
            if (now.TotalMinutes > 2)
                throw new TimeoutException("The condition was not met in time. " + string.Join('\n', Messages.TakeLast(5)));

            Time.Advance(Math.Min((now - passed).TotalSeconds, FrameSeconds) * speed);
            passed = now;
            Engine.RunFrame();
        }
    }

    public void Dispose()
    {
        s_running = null;
        Ended?.Invoke();
        Engine.Dispose();
        GameConsole.MessageWritten -= OnMessage;
        if (Directory.Exists(_folder))
            Directory.Delete(_folder, true);
    }

    private void OnMessage(string text, string stack, MessageKind kind)
    {
        lock (Messages)
            Messages.Add((kind, text));
    }
}
