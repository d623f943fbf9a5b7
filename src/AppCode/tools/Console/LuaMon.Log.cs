using System.Collections.Concurrent;
using Plugins.Base;

namespace LuaMon;

// Sends the game's log to developers and writes it to a file. The first three characters of a message are its type.
public sealed partial class LuaMon
{
    private const string Error = "10@";
    private const string Warning = "11@";
    private const string Information = "12@";
    private const string Notice = "--@";

    /// <summary>Receives the log messages of scripts; null while developers can't connect.</summary>
    public static Action<string, string?>? LuaMonLogFun;

    /// <summary>Messages from the time before the first connection.</summary>
    public static ConcurrentQueue<LogCache> logCache = new();

    /// <summary>Whether to write messages to the file, too.</summary>
    public bool isCacheLog = true;

    /// <summary>Time after the start during which messages are kept for the first developer, in milliseconds.</summary>
    public int cacheTime = 8000;

    /// <summary>The start time in milliseconds since 1970.</summary>
    public long startTime;

    private volatile bool _isInternalNetwork = true;

    public static string GetLogPath() => Path.Combine(Engine.Current.Folders.Persistent, "LuaMon.log");

    /// <summary>Logs a message of the scripts.</summary>
    /// <param name="message">Anything other than a string counts as an empty message.</param>
    public static void RunLuaMonLogFunc(string type, object? message)
    {
        var levels = (LogLevel)BaseLogger.currentLogLevels;
        if (type == Error && (levels & (LogLevel.ERROR | LogLevel.EXCEPT | LogLevel.CRITICAL)) != 0)
            LuaMonLogFun?.Invoke(Error, message as string);
        else if (type == Warning && levels.HasFlag(LogLevel.WARNING))
            LuaMonLogFun?.Invoke(Warning, message as string);
        else        // errors and warnings whose level is disabled are sent as information
            LuaMonLogFun?.Invoke(Information, message as string);
    }

    /// <summary>Sends the content of the log file to all developers.</summary>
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

        var isSent = false;
        foreach (var client in clientControllers.Values)
        {
            // A new client selects its log mode in its first message. Until then, keep the log for it.
            if (client.logMode == null && type != Notice)
                continue;

            while (client.logMode != null && logCache.TryDequeue(out var waiting))
                SendIfWanted(waiting.type, waiting.log, client);
            SendIfWanted(type, text, client);
            isSent = true;
        }

        if (!isSent && GetTimeStamp() - startTime < cacheTime)
            logCache.Enqueue(new LogCache(type, text));
    }
}
