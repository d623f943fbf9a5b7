using GameEngine.Utils;
using Plugins.Base;

namespace AppCode.Tests.core.Logging;

public sealed class LoggerTests : IDisposable
{
    private readonly TestGame _game = new();
    private readonly List<(string Text, LogLevel Level)> _heard = [];

    public LoggerTests()
    {
        LoggerSetup.HearEverything();
        BaseLogger.RegisterLogMsgCallBack(Hear);
    }

    private string LogFolder => Path.Combine(_game.Engine.Folders.Persistent, "log");

    public void Dispose()
    {
        BaseLogger.currentLogLevels = 63;
        GameLogger.SetShowStackState(true);
        GameLogger.SetWriteState(true);
        _game.Dispose();
        LoggerSetup.HearEverything();
    }

    [Fact]
    public void Info_IsOneLineWithTimeLevelAndCaller()
    {
        GameLogger.Info("found {0} of {1}", 3, "all");

        const string Line = "2026-05-04 03:02:01,000 [INFO]: LoggerTests.Info_IsOneLineWithTimeLevelAndCaller(): found 3 of all";
        Assert.Equal([Line], ReadLog());
        Assert.Equal((MessageKind.Plain, "[`Logger`]" + Line), Assert.Single(_game.Messages));
        Assert.Equal([0xEF, 0xBB, 0xBF], File.ReadAllBytes(LogFile())[..3]);
    }

    [Fact]
    public void Error_ShowsTheStackFromTheCallerOn()
    {
        GameLogger.Error("broken");

        var lines = ReadLog();
        Assert.EndsWith(" [ERROR]: broken", lines[0]);
        Assert.Contains(nameof(Error_ShowsTheStackFromTheCallerOn), lines[1]);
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

        Assert.Equal($" [ERROR]: {expected}\n", _heard[0].Text);
    }

    [Fact]
    public void MaskedLevels_CallNobodyAndAllocateNothing()
    {
        BaseLogger.currentLogLevels = 56;
        Log(1);

        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            Log(i);

        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
        Assert.Empty(_heard);

        static void Log(int number)
        {
            GameLogger.Debug("text");
            GameLogger.Info("text {0}", number);
            GameLogger.Warning("text {0} {1}", number, "more");
            BaseLogger.Info("{0} {1} {2}", "a", "b", "c");
        }
    }

    [Fact]
    public void ConsoleMessages_AreCapturedWithoutAnEcho()
    {
        GameConsole.Warn("from [`Logger`] outside");
        BaseLogger.currentLogLevels = 62;
        GameConsole.Assert(false, "assertions are for debugging");

        Assert.Equal((" [SYS_WARNING]: from [`Logger`] outside\n", LogLevel.WARNING), Assert.Single(_heard));
        Assert.Equal(2, _game.Messages.Count);
        Assert.EndsWith("[SYS_WARNING]: from [`Logger`] outside", ReadLog()[0]);
    }

    [Fact]
    public void WithoutWriting_OnlyTheConsoleHears()
    {
        GameLogger.SetWriteState(false);
        GameLogger.SetShowStackState(false);
        GameLogger.SNError("a");
        GameConsole.Log("b");

        Assert.Equal(["[`Logger`] [WARNING]: a", "[`Logger`] [SYS_INFO]: b\n", "b"], _game.Messages.Select(message => message.Text));
        Assert.Empty(ReadLog());
    }

    [Fact]
    public void Start_KeepsTheTwoNewestFiles()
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
    public void SameListenerTwice_HearsOnceAndWarns()
    {
        BaseLogger.RegisterLogMsgCallBack(Hear);
        Assert.Contains("BaseLogger RegisterLogMsgCallBack duplicate", Assert.Single(_heard).Text);

        BaseLogger.UnRegisterLogMsgCallBack(Hear);
        GameLogger.Info("unheard");
        Assert.Single(_heard);
    }

    [Fact]
    public void MessageOfAnotherThread_IsHeardInTheNextFrame()
    {
        var worker = new Thread(() => GameLogger.Info("from a worker"));
        worker.Start();
        worker.Join();
        Assert.Empty(_heard);
        Assert.Single(ReadLog());

        _ = new SceneObject("MonoObject");
        UpdateBindMgr.initMgr(false);
        _game.Frames();
        Assert.EndsWith("from a worker", Assert.Single(_heard).Text);
    }

    [Fact]
    public void FailingListener_KeepsNobodyFromHearing()
    {
        void Fail(string text, LogLevel level) => throw new InvalidOperationException("deaf");
        BaseLogger.UnRegisterLogMsgCallBack(Hear);
        BaseLogger.RegisterLogMsgCallBack(Fail);
        BaseLogger.RegisterLogMsgCallBack(Hear);

        GameLogger.Info("news");
        Assert.EndsWith("news", Assert.Single(_heard).Text);
        BaseLogger.UnRegisterLogMsgCallBack(Fail);
    }

    [Fact]
    public void AfterRelease_NothingIsLogged()
    {
        GameLogger.Release();
        GameLogger.Error("late");

        Assert.Empty(_heard);
        Assert.Empty(_game.Messages);
        Assert.Empty(ReadLog());
    }

    [Fact]
    public void RepeatFilter_DropsWhatEqualsOneOfTheLastTen()
    {
        // Unique, since other tests may have logged the same text.
        var texts = Enumerable.Range(0, 11).Select(i => $"text {i} {Guid.NewGuid()}").ToArray();
        foreach (var text in texts[..10])
            Assert.False(GameLogger.HashString(text));
        Assert.True(GameLogger.HashString(texts[0]));

        // Repeating a text doesn't move it to the end of the list.
        Assert.False(GameLogger.HashString(texts[10]));
        Assert.False(GameLogger.HashString(texts[0]));
    }

    [Fact]
    public void Repeat_IsHeardButNotWritten()
    {
        BaseLogger.SetFilterMsgCallback(GameLogger.HashString);
        var text = $"again {Guid.NewGuid()}";
        for (var i = 0; i < 2; i++)
            GameLogger.Info(text);

        Assert.Equal(2, _heard.Count);
        Assert.Single(ReadLog());
    }

    [Fact]
    public void Conveniences_LogTheirTexts()
    {
        GameLogger.SetShowStackState(false);
        GameLogger.ArrayDebug(["a", null, 3]);
        GameLogger.ArrayDebug([]);
        GameLogger.Test(false);
        GameLogger.Test(true, "unheard");
        GameLogger.Assert(false, "{0} is {1}", 1, 2);

        Assert.Equal(
            [" [DEBUG]: Array: a, , 3", " [DEBUG]: Array: ", " [DEBUG]: Test comparison not pass!! #", " [ERROR]: Assert 1 is 2 #\n"],
            _heard.Select(message => message.Text));
    }

    private void Hear(string message, LogLevel level) => _heard.Add((message, level));

    private string LogFile() => Directory.GetFiles(LogFolder).Single();

    private string[] ReadLog()
    {
        using var file = new FileStream(LogFile(), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        return new StreamReader(file).ReadToEnd().Split('\n', StringSplitOptions.RemoveEmptyEntries);
    }
}
