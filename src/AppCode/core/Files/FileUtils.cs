using System.Text;
using Plugins.Base;

namespace Plugins.Utils;

/// <summary>
/// Reads and writes whole files by absolute path. Failures are logged and return false or null. Can be used on any thread.
/// </summary>
[LuaVisible]
public static class FileUtils
{
    private const int MaxDeletionWaits = 10000;

    private static readonly Encoding s_utf8 = new UTF8Encoding(false);

    private static readonly FileOperations.ErrorLogger s_logError = static (message, path, error) => BaseLogger.Error(message, path, error);

    /// <summary>The persistent data folder.</summary>
    public static string root => Engine.Current.Folders.Persistent;

    /// <summary>The folder of downloaded resources, which take precedence over packaged ones.</summary>
    public static string resRoot => root + "/res";

    public static string? GetFileDir(string filePath) =>
        FileOperations.ReadOrNull(FileOperations.GetParentFolder, s_logError, "GetFileDir failed, file: {0}({1})", filePath);

    public static void MakeSureDirExists(string dir) =>
        FileOperations.TryRun(() => Directory.CreateDirectory(dir), s_logError, "MakeSureDirExists Failed，dir: {0}({1})", dir);

    public static bool IsDirExists(string dirPath) => Directory.Exists(dirPath);

    public static bool IsFileExists(string filePath) => File.Exists(filePath);

    public static bool DeleteFile(string filePath) =>
        !File.Exists(filePath)
        || FileOperations.TryRun(() => File.Delete(filePath), s_logError, "DeleteFile Failed, file: {0}({1})", filePath);

    /// <param name="isSync">Whether to wait up to ten seconds until the folder is gone.</param>
    public static bool DeleteDir(string dirPath, bool isSync)
    {
        if (!Directory.Exists(dirPath))
        {
            BaseLogger.Warning("DeleteDir not exist dir, dir： {0}", dirPath);
            return true;
        }

        return FileOperations.TryRun(() => Directory.Delete(dirPath, true), s_logError, "DeleteDir Failed, dir: {0}({1})", dirPath)
               && (!isSync || FileOperations.WaitForFolderDeletion(dirPath, MaxDeletionWaits, 1, static text => BaseLogger.Info(text)));
    }

    /// <summary>Deletes everything in a folder, but not the folder itself.</summary>
    public static bool ClearDir(string dirPath)
    {
        if (!Directory.Exists(dirPath))
        {
            BaseLogger.Warning("ClearDir not exist dir, dir: {0}", dirPath);
            return true;
        }

        return FileOperations.TryRun(() => FileOperations.ClearDir(dirPath), s_logError, "ClearDir Failed, dir: {0}({1})", dirPath);
    }

    /// <summary>Writes a string as UTF-8 without a BOM. Creates the folder if necessary.</summary>
    public static bool CreateTxtFile(string filePath, string? content) =>
        Create(filePath, s_utf8.GetBytes(content ?? ""), "CreateTxtFile Failed, file: {0}({1})");

    public static string? ReadTxtFromFile(string filePath) =>
        FileOperations.ReadOrNull(File.ReadAllText, s_logError, "ReadTxtFromFile Failed, file: {0}({1})", filePath);

    /// <summary>Creates the folder if necessary.</summary>
    public static bool CreateBinFile(string filePath, byte[]? content) => CreateBinFile(filePath, content, flushToDisk: false);

    internal static bool CreateBinFile(string filePath, byte[]? content, bool flushToDisk) =>
        Create(filePath, content, "CreateBinFile Failed, file: {0}({1})", flushToDisk);

    public static byte[]? ReadBinFromFile(string filePath) =>
        FileOperations.ReadOrNull(File.ReadAllBytes, s_logError, "ReadBinFromFile Failed, file: {0}({1})", filePath);

    public static bool CopyFile(string src, string dest) =>
        ReadBinFromFile(src) is { } content && CreateBinFile(dest, content);

    /// <summary>The MD5 as 32 lowercase hexadecimal digits; null if the file can't be read.</summary>
    public static string? GenFileMD5(string filePath)
    {
        try
        {
            using var file = File.OpenRead(filePath);
            return MD5Hash.Get(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            return null;
        }
    }

    /// <summary>Size in bytes; 0 if the file doesn't exist.</summary>
    public static long GetFileSize(string filePath) => File.Exists(filePath) ? new FileInfo(filePath).Length : 0;

    private static bool Create(string filePath, byte[]? content, string message, bool flushToDisk = false) => FileOperations.TryRun(
        () =>
        {
            ArgumentNullException.ThrowIfNull(content);
            MakeSureDirExists(FileOperations.GetParentFolder(filePath)!);
            FileOperations.Write(filePath, content, flushToDisk);
        },
        s_logError, message, filePath);
}
