using System.Text;
using Plugins.Utils;

namespace GameEngine.Utils;

/// <summary>Reads and writes whole files by absolute path, for game code. Failures are logged and return false or null.</summary>
[LuaVisible]
public static class FileHelper
{
    private const int DeletionWaitMilliseconds = 100;
    private const int MaxDeletionWaits = 100;

    private static readonly Encoding s_utf8 = new UTF8Encoding(false);

    private static readonly FileOperations.ErrorLogger s_logError = static (message, path, error) => GameLogger.Error(message, path, error);

    public static bool IsDirExists(string dir) => Directory.Exists(dir);

    public static bool IsFileExists(string file) => File.Exists(file);

    public static bool CreateDir(string dir) =>
        FileOperations.TryRun(() => Directory.CreateDirectory(dir), s_logError, "CreateDir failed, dir: {0} ({1})", dir);

    /// <param name="isSync">Whether to wait up to ten seconds until the folder is gone.</param>
    public static bool DeleteDir(string dir, bool isSync)
    {
        if (!Directory.Exists(dir))
        {
            GameLogger.Warning("DeleteDir not exist dir, dir: {0}", dir);
            return true;
        }

        return FileOperations.TryRun(() => Directory.Delete(dir, true), s_logError, "DeleteDir failed, dir: {0} ({1})", dir)
            && (!isSync || FileOperations.WaitForFolderDeletion(
                dir, MaxDeletionWaits, DeletionWaitMilliseconds, static text => GameLogger.Info(text)));
    }

    /// <summary>Deletes everything in a folder, but not the folder itself.</summary>
    public static bool ClearDir(string dir)
    {
        if (!Directory.Exists(dir))
        {
            GameLogger.Warning("ClearDir not exist dir, dir: {0}", dir);
            return true;
        }

        return FileOperations.TryRun(() => FileOperations.ClearDir(dir), s_logError, "ClearDir failed, dir: {0} ({1})", dir);
    }

    public static bool DeleteFile(string file) =>
        !File.Exists(file) || FileOperations.TryRun(() => File.Delete(file), s_logError, "DeleteFile failed, file: {0} ({1})", file);

    public static byte[]? ReadBinFile(string file) =>
        FileOperations.ReadOrNull(File.ReadAllBytes, s_logError, "ReadBinFile failed, file: {0} ({1})", file);

    /// <summary>The folder must exist.</summary>
    public static bool WriteBinFile(string file, byte[]? content) =>
        FileOperations.TryRun(() => FileOperations.Write(file, content), s_logError, "WriteBinFile failed, file: {0} ({1})", file);

    public static string? ReadTxtFile(string file) =>
        FileOperations.ReadOrNull(File.ReadAllText, s_logError, "ReadTxtFile failed, file: {0} ({1})", file);

    /// <summary>The folder must exist.</summary>
    public static bool WriteTxtFile(string file, string? content) => FileOperations.TryRun(
        () => FileOperations.Write(file, s_utf8.GetBytes(content ?? "")), s_logError, "WriteTxtFile failed file: {0} ({1})", file);

    public static string? GetFileDir(string file) =>
        FileOperations.ReadOrNull(FileOperations.GetParentFolder, s_logError, "GetFileDir failed, file: {0} ({1})", file);

    public static bool CreateBinFile(string file, byte[]? content) =>
        GetFileDir(file) is { } dir && CreateDir(dir) && WriteBinFile(file, content);

    public static bool CreateTxtFile(string file, string? content) =>
        GetFileDir(file) is { } dir && CreateDir(dir) && WriteTxtFile(file, content);
}
