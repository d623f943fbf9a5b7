namespace Platform.Tests.Console;

public sealed class GameConsoleTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly StringWriter _terminal = new();

    public void Dispose()
    {
        (GameConsole.Output, GameConsole.ErrorOutput) = (null, null);
        _game.Dispose();
    }

    [Theory]
    [InlineData(true, 5)]
    [InlineData(false, 0)]
    public void RepeatedException_IsPrintedOnce_UntilTenOthersOccurred(bool printsAll, int lines)
    {
        GameConsole.Output = printsAll ? _terminal : null;
        GameConsole.ErrorOutput = _terminal;
        new SceneObject().AddComponent<Faulty>().errorText = $"failure {printsAll}";
        _game.RunFrames(5);
        Assert.Equal(1, Count("failure"));
        Assert.Equal(lines, Count("a line"));
        Assert.Equal(5, _game.Messages.Count(static message => message.Kind == MessageKind.Exception));

        for (var i = 0; i < 10; i++)
            GameConsole.LogException(new FormatException($"other {i} {printsAll}"));
        _game.RunFrames(5);
        Assert.Equal(2, Count("failure"));

        GameConsole.ForgetExceptions();
        _game.RunFrames(5);
        Assert.Equal(3, Count("failure"));
    }

    [Fact]
    public void ListenerThatLogs_DoesNotRecurse()
    {
        GameConsole.MessageWritten += LogReply;
        GameConsole.Log("a question");
        GameConsole.Log("another one");
        GameConsole.MessageWritten -= LogReply;
        Assert.Equal(2, _game.Messages.Count(static message => message.Text == "an answer"));

        static void LogReply(string text, string stack, MessageKind kind) => GameConsole.Log("an answer");
    }

    [Fact]
    public void UnwritableOutput_DoesNotStopGame()
    {
        GameConsole.Output = new StreamWriter(new FileStream("/dev/full", FileMode.Open, FileAccess.Write, FileShare.Write, bufferSize: 0));
        GameConsole.MessageWritten += Fail;
        GameConsole.Log("a line");
        GameConsole.MessageWritten -= Fail;
        Assert.Single(_game.Messages);

        static void Fail(string text, string stack, MessageKind kind) => throw new InvalidOperationException();
    }

    private int Count(string text) => _terminal.ToString().Split(text).Length - 1;

    private sealed class Faulty : Component, IStep
    {
        public string errorText = "";

        void IStep.Step(in FrameTime time)
        {
            GameConsole.Log("a line");
            throw new InvalidOperationException(errorText);
        }
    }
}
