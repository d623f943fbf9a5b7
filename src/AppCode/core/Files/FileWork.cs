namespace Plugins.Utils;

/// <summary>What the file facades share. Any thread.</summary>
internal static class FileWork
{
    /// <summary>Takes a message with places for the path and the error's text.</summary>
    public delegate void ErrorLog(string message, string path, string error);

    /// <summary>Runs the work; a failure is logged and answered with false.</summary>
    public static bool Try(Action work, ErrorLog log, string message, string path)
    {
        try
        {
            work();
            return true;
        }
        catch (Exception exception)
        {
            log(message, path, exception.Message);
            return false;
        }
    }

    /// <summary>Reads the path; a failure is logged and answered with none.</summary>
    public static T? Read<T>(Func<string, T> read, ErrorLog log, string message, string path) where T : class?
    {
        try
        {
            return read(path);
        }
        catch (Exception exception)
        {
            log(message, path, exception.Message);
            return null;
        }
    }

    /// <summary>Writes a file so that a crash or a full disk leaves the old one.</summary>
    public static void Write(string path, byte[]? content)
    {
        ArgumentNullException.ThrowIfNull(content);
        var beside = $"{path}.{Environment.CurrentManagedThreadId}.new";     // others may write the same file
        try
        {
            File.WriteAllBytes(beside, content);
            File.Move(beside, path, overwrite: true);
        }
        catch
        {
            File.Delete(beside);
            throw;
        }
    }

    /// <summary>The absolute path of the folder that holds the file; none for the root folder.</summary>
    public static string? FolderOf(string path) => Path.GetDirectoryName(Path.GetFullPath(path));

    /// <summary>The names, in order, of the folder's files that fit a pattern with stars; none without the folder.</summary>
    public static string[] NamesIn(string folder, string pattern) => Directory.Exists(folder)
        ? [.. Directory.GetFiles(folder, pattern).Select(static path => Path.GetFileName(path)).Order(StringComparer.Ordinal)]
        : [];

    /// <summary>Empties a folder but keeps it.</summary>
    public static void ClearDir(string path)
    {
        foreach (var file in Directory.GetFiles(path))
            File.Delete(file);
        foreach (var folder in Directory.GetDirectories(path))
            Directory.Delete(folder, recursive: true);
    }

    /// <summary>Waits for a deleted folder to disappear; false when it is still there after all waits.</summary>
    public static bool WaitUntilGone(string path, int waits, int milliseconds, Action<string> log)
    {
        for (var i = 0; i < waits; i++)
        {
            if (!Directory.Exists(path))
                return true;

            log($"DeleteDir deleting, dir: {path}");
            Thread.Sleep(milliseconds);
        }

        return false;
    }
}
