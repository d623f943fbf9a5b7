using System.Collections.Concurrent;
using Plugins.Base;

namespace LuaMon;

// The game's lines, for developers and for a file. A line's type is its first three characters.
public sealed partial class LuaMon
{
    private const string Error = "10@";
    private const string Warning = "11@";
    private const string Information = "12@";
    private const string Notice = "--@";

    /// <summary>What the scripts' lines go to; none while no developer can read them.</summary>
    public static Action<string, string?>? LuaMonLogFun;

    /// <summary>Lines from before the first connection.</summary>
    public static ConcurrentQueue<LogCache> logCache = new();

    /// <summary>Whether lines also go to the file.</summary>
    public bool isCacheLog = true;

    /// <summary>Milliseconds after the start in which lines wait for the first developer.</summary>
    public int cacheTime = 8000;

    /// <summary>Milliseconds since 1970.</summary>
    public long startTime;

    private volatile bool _isInternalNetwork = true;

    public static string GetLogPath() => Path.Combine(Engine.Current.Folders.Persistent, "LuaMon.log");

    /// <summary>Takes a line of the scripts.</summary>
    /// <param name="message">One that is no text counts as none.</param>
    public static void RunLuaMonLogFunc(string type, object? message)
    {
        var levels = (LogLevel)BaseLogger.currentLogLevels;
        if (type == Error && (levels & (LogLevel.ERROR | LogLevel.EXCEPT | LogLevel.CRITICAL)) != 0)
            LuaMonLogFun?.Invoke(Error, message as string);
        else if (type == Warning && levels.HasFlag(LogLevel.WARNING))
            LuaMonLogFun?.Invoke(Warning, message as string);
        else        // on purpose also errors and warnings whose level is off
            LuaMonLogFun?.Invoke(Information, message as string);
    }

    /// <summary>Sends the file's lines to all developers.</summary>
    public static void ShowCacheLog()
    {
        var path = GetLogPath();
        var text = File.Exists(path) ? File.ReadAllText(path) : "";
        if (text == "")
            text = Notice + "找不到日志文件";

        var lines = Array.FindAll(text.Split(delimiter), static line => line.Length >= Notice.Length);
        foreach (var client in clientControllers.Values)
            client.SendToClient([.. lines.Where(line => IsWanted(line[..Notice.Length], client)).Select(static line => line + delimiter)]);
    }

    private static void SendIfWanted(string type, string text, ClientController client)
    {
        if (IsWanted(type, client))
            client.SendToClient(type + text);
    }

    private static bool IsWanted(string type, ClientController client) => type switch
    {
        Notice => true,
        Error => client.logMode?.Contains('0') == true,
        Warning => client.logMode?.Contains('1') == true,
        Information => client.logMode?.Contains('2') == true,
        _ => false,
    };

    private static void WriteLog(string text) => File.AppendAllText(GetLogPath(), text);

    private static long GetTimeStamp() => Engine.Current.Clock.UtcNow.ToUnixTimeMilliseconds();

    private void StartLog()
    {
        LuaMonLogFun = EchoLog;
        startTime = GetTimeStamp();
        File.Delete(GetLogPath());
        var head = $"日志记录时间：{Engine.Current.Clock.LocalNow:G}{delimiter}";
        WriteLog(Notice + head);
        WriteLog(Information + head);
    }

    private void EchoLog(string type, string? text)
    {
        text += delimiter;
        if (isCacheLog && _isInternalNetwork)
            WriteLog(type + text);

        var isHeard = false;
        foreach (var client in clientControllers.Values)
        {
            // Who has just come says only next which lines he wants. Until then they wait.
            if (client.logMode == null && type != Notice)
                continue;

            while (client.logMode != null && logCache.TryDequeue(out var waiting))
                SendIfWanted(waiting.type, waiting.log, client);
            SendIfWanted(type, text, client);
            isHeard = true;
        }

        if (!isHeard && GetTimeStamp() - startTime < cacheTime)
            logCache.Enqueue(new LogCache(type, text));
    }
}
