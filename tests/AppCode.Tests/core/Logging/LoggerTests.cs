using GameEngine.Utils;
using Plugins.Base;

namespace AppCode.Tests.core.Logging;

public sealed class LoggerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<(string Text, LogLevel Level)> _received = [];

    public LoggerTests()
    {
        LoggerSetup.DisableRepeatFilter();
        BaseLogger.RegisterLogMsgCallBack(OnMessage);
    }

    private string LogFolder => Path.Combine(_game.Engine.Folders.Persistent, "log");

    public void Dispose()
    {
        BaseLogger.currentLogLevels = 63;
        GameLogger.SetShowStackState(true);
        GameLogger.SetWriteState(true);
        _game.Dispose();
        LoggerSetup.DisableRepeatFilter();
    }

    [Fact]
    public void Info_WritesTimeLevelAndCallerInOneLine()
    {
        GameLogger.Info("found {0} of {1}", 3, "all");

        const string Line = "2026-05-04 03:02:01,000 [INFO]: LoggerTests.Info_WritesTimeLevelAndCallerInOneLine(): found 3 of all";
        Assert.Equal([Line], ReadLog());
        Assert.Equal((MessageKind.Info, "[`Logger`]" + Line), Assert.Single(_game.Messages));
        Assert.Equal([0xEF, 0xBB, 0xBF], File.ReadAllBytes(LogFile())[..3]);
    }

    [Fact]
    public void Error_LogsStackTraceFromCaller()
    {
        GameLogger.Error("broken");

        var lines = ReadLog();
        Assert.EndsWith(" [ERROR]: broken", lines[0]);
        Assert.Contains(nameof(Error_LogsStackTraceFromCaller), lines[1]);
        Assert.Equal(MessageKind.Error, _game.Messages[0].Kind);
    }

    [Theory]
    [InlineData("{0} as is", new object[0], "{0} as is")]
    [InlineData("{0:F1}", new object[] { 1.5 }, "1.5")]
    [InlineData("{1}", new object[] { 1 }, "Index (zero based) must be greater than or equal to zero and less than the size of the argument list.")]
    public void Message_IsFormattedOnlyWithArguments(string message, object[] args, string expected)
    {
        GameLogger.SetShowStackState(false);
        GameLogger.Error(message, args);

        Assert.Equal($" [ERROR]: {expected}\n", _received[0].Text);
    }

    [Fact]
    public void DisabledLevels_CallNoListeners_AndAllocateNothing()
    {
        BaseLogger.currentLogLevels = 56;
        Log(1);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Log(i);

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Empty(_received);

        static void Log(int number)
        {
            GameLogger.Debug("text");
            GameLogger.Info("text {0}", number);
            GameLogger.Warning("text {0} {1}", number, "more");
            BaseLogger.Info("{0} {1} {2}", "a", "b", "c");
        }
    }

    [Fact]
    public void ConsoleMessages_AreLogged_WithoutEcho()
    {
        GameConsole.Warn("from [`Logger`] outside");
        BaseLogger.currentLogLevels = 62;
        GameConsole.Assert(false, "assertions are for debugging");

        Assert.Equal((" [SYS_WARNING]: from [`Logger`] outside\n", LogLevel.WARNING), Assert.Single(_received));
        Assert.Equal(2, _game.Messages.Count);
        Assert.EndsWith("[SYS_WARNING]: from [`Logger`] outside", ReadLog()[0]);
    }

    [Fact]
    public void DisabledFileWriting_OnlyLogsToConsole()
    {
        GameLogger.SetWriteState(false);
        GameLogger.SetShowStackState(false);
        GameLogger.SNError("a");
        GameConsole.Log("b");

        Assert.Equal(["[`Logger`] [WARNING]: a", "[`Logger`] [SYS_INFO]: b\n", "b"], _game.Messages.Select(message => message.Text));
        Assert.Empty(ReadLog());
    }

    [Fact]
    public void Init_KeepsTwoNewestLogFiles()
    {
        BaseLogger.Release();
        foreach (var file in Directory.GetFiles(LogFolder))
            File.Delete(file);
        foreach (var day in "1234")
            File.WriteAllText(Path.Combine(LogFolder, $"log_game26010{day}00000000.txt"), "");

        BaseLogger.Init();

        Assert.Equal(
            ["log_game26010300000000.txt", "log_game26010400000000.txt", "log_game26050403020100.txt"],
            Directory.GetFiles(LogFolder).Select(Path.GetFileName).Order());
    }

    [Fact]
    public void DuplicateListener_IsIgnoredWithWarning()
    {
        BaseLogger.RegisterLogMsgCallBack(OnMessage);
        Assert.Contains("BaseLogger RegisterLogMsgCallBack duplicate", Assert.Single(_received).Text);

        BaseLogger.UnRegisterLogMsgCallBack(OnMessage);
        GameLogger.Info("unheard");
        Assert.Single(_received);
    }

    [Fact]
    public void MessageFromWorkerThread_ReachesListenersInNextFrame()
    {
        var worker = new Thread(() => GameLogger.Info("from a worker"));
        worker.Start();
        worker.Join();
        Assert.Empty(_received);
        Assert.Single(ReadLog());

        _ = new SceneObject("MonoObject");
        UpdateBindMgr.initMgr(false);
        _game.RunFrames();
        Assert.EndsWith("from a worker", Assert.Single(_received).Text);
    }

    [Fact]
    public void ThrowingListener_DoesNotStopOthers()
    {
        void Fail(string text, LogLevel level) => throw new InvalidOperationException("deaf");
        BaseLogger.UnRegisterLogMsgCallBack(OnMessage);
        BaseLogger.RegisterLogMsgCallBack(Fail);
        BaseLogger.RegisterLogMsgCallBack(OnMessage);

        GameLogger.Info("news");
        Assert.EndsWith("news", Assert.Single(_received).Text);
        BaseLogger.UnRegisterLogMsgCallBack(Fail);
    }

    [Fact]
    public void AfterRelease_NothingIsLogged()
    {
        GameLogger.Release();
        GameLogger.Error("late");

        Assert.Empty(_received);
        Assert.Empty(_game.Messages);
        Assert.Empty(ReadLog());
    }

    [Fact]
    public void RepeatFilter_DropsMessagesEqualToLastTen()
    {
        // Unique, since other tests may have logged the same message.
        var texts = Enumerable.Range(0, 11).Select(i => $"text {i} {Guid.NewGuid()}").ToArray();
        foreach (var text in texts[..10])
            Assert.False(GameLogger.HashString(text));
        Assert.True(GameLogger.HashString(texts[0]));

        // Repeating a message doesn't move it to the end of the list.
        Assert.False(GameLogger.HashString(texts[10]));
        Assert.False(GameLogger.HashString(texts[0]));
    }

    [Fact]
    public void RepeatedMessage_ReachesListeners_ButNotFile()
    {
        BaseLogger.SetFilterMsgCallback(GameLogger.HashString);
        var text = $"again {Guid.NewGuid()}";
        for (var i = 0; i < 2; i++)
            GameLogger.Info(text);

        Assert.Equal(2, _received.Count);
        Assert.Single(ReadLog());
    }

    [Fact]
    public void HelperMethods_LogExpectedMessages()
    {
        GameLogger.SetShowStackState(false);
        GameLogger.ArrayDebug(["a", null, 3]);
        GameLogger.ArrayDebug([]);
        GameLogger.Test(false);
        GameLogger.Test(true, "unheard");
        GameLogger.Assert(false, "{0} is {1}", 1, 2);

        Assert.Equal(
            [" [DEBUG]: Array: a, , 3", " [DEBUG]: Array: ", " [DEBUG]: Test comparison not pass!! #", " [ERROR]: Assert 1 is 2 #\n"],
            _received.Select(message => message.Text));
    }

    private void OnMessage(string message, LogLevel level) => _received.Add((message, level));

    private string LogFile() => Directory.GetFiles(LogFolder).Single();

    private string[] ReadLog()
    {
        using var file = new FileStream(LogFile(), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        return new StreamReader(file).ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
    }
}
