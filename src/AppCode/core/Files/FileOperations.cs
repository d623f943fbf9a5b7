namespace Plugins.Utils;

/// <summary>Shared code of the public file helpers. Can be used on any thread.</summary>
internal static class FileOperations
{
    /// <summary>Runs an action. If it throws, logs the exception and returns false.</summary>
    public static bool TryRun(Action action, ErrorLogger logError, string messageFormat, string path)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception exception)
        {
            logError(messageFormat, path, exception.Message);
            return false;
        }
    }

    /// <summary>Passes a path to a function such as File.ReadAllText. If it throws, logs the exception and returns null.</summary>
    public static T? ReadOrNull<T>(Func<string, T> read, ErrorLogger logError, string messageFormat, string path) where T : class?
    {
        try
        {
            return read(path);
        }
        catch (Exception exception)
        {
            logError(messageFormat, path, exception.Message);
            return null;
        }
    }

    /// <summary>Writes a file atomically: if the disk is full or the process crashes, the old file remains.</summary>
    /// <param name="flushToDisk">Whether the file must also survive a power failure. This is too slow for thousands of files.</param>
    public static void Write(string path, byte[]? content, bool flushToDisk = false)
    {
        ArgumentNullException.ThrowIfNull(content);
        var temporaryPath = $"{path}.{Environment.CurrentManagedThreadId}.new";     // other threads may write the same file
        try
        {
            using (var stream = new FileStream(temporaryPath, FileMode.Create, FileAccess.Write))
            {
                stream.Write(content);
                stream.Flush(flushToDisk);
            }

            File.Move(temporaryPath, path, overwrite: true);
        }
        catch
        {
            File.Delete(temporaryPath);
            throw;
        }
    }

    /// <summary>The absolute path of the folder that contains the file; null for the root folder.</summary>
    public static string? GetParentFolder(string path) => Path.GetDirectoryName(Path.GetFullPath(path));

    /// <summary>The sorted names of the files that match a pattern with wildcards. Empty if the folder doesn't exist.</summary>
    public static string[] FindFileNames(string folder, string pattern) => Directory.Exists(folder)
        ? [.. Directory.GetFiles(folder, pattern).Select(static path => Path.GetFileName(path)).Order(StringComparer.Ordinal)]
        : [];

    /// <summary>Deletes everything in a folder, but not the folder itself.</summary>
    public static void ClearDir(string path)
    {
        foreach (var file in Directory.GetFiles(path))
            File.Delete(file);
        foreach (var folder in Directory.GetDirectories(path))
            Directory.Delete(folder, recursive: true);
    }

    /// <summary>Waits for a deleted folder to disappear. Returns false if it still exists after the last wait.</summary>
    public static bool WaitForFolderDeletion(string path, int maxWaits, int waitMilliseconds, Action<string> log)
    {
        for (var i = 0; i < maxWaits; i++)
        {
            if (!Directory.Exists(path))
                return true;

            log($"DeleteDir deleting, dir: {path}");
            Thread.Sleep(waitMilliseconds);
        }

        return false;
    }

    /// <summary>Logs a message with placeholders for the path and the exception's message.</summary>
    public delegate void ErrorLogger(string message, string path, string error);
}
