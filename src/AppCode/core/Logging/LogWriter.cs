using System.Globalization;
using System.Text;

namespace Plugins.Base;

/// <summary>Writes the log file of a session, and the logger's messages to the console.</summary>
internal sealed class LogWriter
{
    /// <summary>Maximum number of log files in the folder, including the new one.</summary>
    private const int MaxFiles = 3;

    private const string FileNamePattern = "log_game*.txt";
    private const string FileNameTimeFormat = "yyMMddHHmmssff";

    private static readonly Lock s_lock = new();

    [ThreadStatic]
    private static bool s_isReportingFailure;

    private readonly TimeProvider _time = TimeProvider.System;
    private readonly string _logFolder = "";
    private readonly string _logFilePath = "";
    private StreamWriter? _writer;

    public LogWriter()
    {
        if (!Engine.IsRunning)
            return;

        _time = Engine.Current.Clock.TimeProvider;
        _logFolder = Engine.Current.Folders.Persistent + "/log/";
        _logFilePath = $"{_logFolder}log_game{FormatCurrentTime(FileNameTimeFormat)}.txt";
        try
        {
            Directory.CreateDirectory(_logFolder);
            ClearLogFile(MaxFiles - 1);
            var file = new FileStream(_logFilePath, FileMode.Create, FileAccess.Write, FileShare.ReadWrite);
            _writer = new StreamWriter(file, new UTF8Encoding(true)) { AutoFlush = true };
        }
        catch (Exception exception)
        {
            GameConsole.Error(exception.Message);
        }
    }

    /// <summary>Writes a message to the console. If that throws, the exception's message is written there instead.</summary>
    public static void EchoSafely(string text, LogLevel level)
    {
        try
        {
            Echo(text, level);
        }
        catch (Exception exception)
        {
            GameConsole.Error(exception.Message);
        }
    }

    public string GetCurLogName() => _logFilePath;

    /// <summary>Writes a line with a timestamp and flushes it to the file.</summary>
    public void Write(string text, LogLevel level, bool echo)
    {
        var line = FormatCurrentTime("yyyy-MM-dd HH:mm:ss,fff") + text;
        Exception? failure = null;
        lock (s_lock)
        {
            try
            {
                if (echo)
                    Echo(line, level);
                _writer?.WriteLine(line);
            }
            catch (Exception exception)
            {
                failure = exception;
            }
        }

        if (failure != null)
            ReportFailure(failure);
    }

    public void Release()
    {
        lock (s_lock)
        {
            try
            {
                _writer?.Dispose();
            }
            catch (Exception exception)
            {
                // Flushing fails if the disk is full.
                GameConsole.Error(exception.Message);
            }

            _writer = null;
        }
    }

    /// <summary>Deletes the oldest log files until only <paramref name="filesToKeep"/> are left.</summary>
    public void ClearLogFile(int filesToKeep)
    {
        string[] files;
        try
        {
            files = Directory.GetFiles(_logFolder, FileNamePattern);
        }
        catch (Exception exception)
        {
            GameConsole.Error($"can't get log files ({exception.Message})");
            return;
        }

        // The names contain timestamps, so the oldest files come first.
        Array.Sort(files, StringComparer.Ordinal);
        foreach (var file in files.SkipLast(filesToKeep))
        {
            try
            {
                File.Delete(file);
            }
            catch (Exception exception)
            {
                GameConsole.Warn($"delete {file} failed ({exception.Message})");
            }
        }
    }

    private static void ReportFailure(Exception failure)
    {
        // Errors on the console are logged, too, so reporting a failed write could recurse endlessly.
        if (s_isReportingFailure)
            return;

        s_isReportingFailure = true;
        try
        {
            GameConsole.Error(failure.Message);
        }
        finally
        {
            s_isReportingFailure = false;
        }
    }

    private static void Echo(string text, LogLevel level)
    {
        text = BaseLogger.LOGGER_PREFIX + text;
        switch (level)
        {
            case LogLevel.DEBUG or LogLevel.INFO:
                GameConsole.Log(text);
                break;
            case LogLevel.WARNING:
                GameConsole.Warn(text);
                break;
            case LogLevel.ERROR or LogLevel.EXCEPT or LogLevel.CRITICAL:
                GameConsole.Error(text);
                break;
        }
    }

    private string FormatCurrentTime(string format) => _time.GetLocalNow().ToString(format, CultureInfo.InvariantCulture);
}
