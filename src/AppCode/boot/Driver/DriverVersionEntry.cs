using System.Globalization;
using Plugins.Base;
using Plugins.Utils;

namespace Plugins.Common;

/// <summary>A boot file in a manifest.</summary>
/// <param name="filePath">Relative to the resource folder and to the update URL.</param>
/// <param name="version">The MD5 of the file's bytes.</param>
/// <param name="svnVersion">The Subversion revision of the file's source.</param>
public sealed record DriverVersionEntry(string filePath, string version, int byteSize, int svnVersion)
{
    private const int FieldCount = 4;

    /// <summary>Parses "path,md5,size,revision". Logs an error and returns null if the line is malformed.</summary>
    public static DriverVersionEntry? StrToDriverVersionEntry(string? str)
    {
        if (string.IsNullOrEmpty(str))
            return null;

        var fields = str.Split(',');
        if (fields.Length == 1)
            BaseLogger.Error("非法的版本信息字符串（没有【{0}】分隔符）：{1}", ',', str);
        else if (fields.Length != FieldCount)
            BaseLogger.Error("非法的版本信息字符串（属性数不足{0}）：{1}", FieldCount, str);
        else if (!TryParseInt(fields[2], out var byteSize))
            BaseLogger.Error("非法的版本信息字符串（文件大小格式出错{0})", str);
        else if (!TryParseInt(fields[3], out var svnVersion))
            BaseLogger.Error("非法的版本信息字符串（文件版本格式出错{0})", str);
        else
            return new DriverVersionEntry(fields[0], fields[1], byteSize, svnVersion);

        return null;
    }

    public static string DriverVersionEntryToStr(DriverVersionEntry dve) =>
        string.Create(CultureInfo.InvariantCulture, $"{dve.filePath},{dve.version},{dve.byteSize},{dve.svnVersion}");

    /// <summary>Returns the version of a file with this content, which is its MD5.</summary>
    public static string GenVersion(byte[] content) => MD5Hash.Get(content);

    /// <summary>Returns false if either version is null.</summary>
    public static bool IsTheSameVersion(string? ver1, string? ver2) => ver1 != null && ver1 == ver2;

    private static bool TryParseInt(string text, out int number) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
