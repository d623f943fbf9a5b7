using System.Globalization;
using GameEngine.Utils;

namespace GameEngine.UpdateSys;

/// <summary>One resource file of a version list; its version is the MD5 of its bytes.</summary>
public sealed class GameResVerEntry : GameVersionEntry
{
    public const int RT_NULL = 0;
    public const int RT_NECESSARY = 1;
    public const int RT_DOWNLOAD = 2;
    public const int RT_DOWNLOAD_PRELOAD = 3;
    public const int RT_DOWNLOAD_NOPD = 4;
    public const int RT_DOWNLOAD_NOPD_PRELOAD = 5;

    /// <summary>Below the resource root.</summary>
    public required string filePath { get; init; }

    public int byteSize { get; init; }

    /// <summary>The revision of the file's source.</summary>
    public int svnVersion { get; set; } = -1;

    /// <summary>The kind of fetching as last digit, above it the number of the content pack.</summary>
    public int resType { get; init; } = RT_NECESSARY;

    /// <summary>The language of the player's copy.</summary>
    public int curlangType { get; set; }

    /// <summary>The language of the server's copy.</summary>
    public int targetlangType { get; init; }

    /// <summary>Reads a line of a list; none, with an error line, for a bad one.</summary>
    public static GameResVerEntry? CreateFromStr(string str)
    {
        if (VersionLine.Split(str, 4) is not { } fields)
            return null;

        if (!VersionLine.TryNumber(fields[2], out var byteSize))
        {
            GameLogger.Error("非法的版本信息字符串（文件大小格式出错{0})", str);
            return null;
        }

        if (!VersionLine.TryNumber(fields[3], out var svnVersion))
        {
            GameLogger.Error("非法的版本信息字符串（文件版本格式出错{0})", str);
            return null;
        }

        return new GameResVerEntry
        {
            filePath = fields[0],
            version = fields[1],
            byteSize = byteSize,
            svnVersion = svnVersion,
            resType = NumberAt(fields, 4, RT_NECESSARY),
            targetlangType = NumberAt(fields, 5, 0),
            curlangType = NumberAt(fields, 6, 0),
        };
    }

    /// <summary>A copy as the player has it after fetching the file.</summary>
    public GameResVerEntry ToFetched() => new()
    {
        filePath = filePath,
        version = version,
        byteSize = byteSize,
        svnVersion = svnVersion,
        resType = resType,
        targetlangType = targetlangType,
        curlangType = targetlangType,
    };

    /// <summary>The line that the entry is read from.</summary>
    public override string ToString() => string.Create(
        CultureInfo.InvariantCulture, $"{filePath},{version},{byteSize},{svnVersion},{resType},{targetlangType},{curlangType}");

    private static int NumberAt(string[] fields, int index, int fallback) =>
        index < fields.Length && VersionLine.TryNumber(fields[index], out var number) ? number : fallback;
}
