using System.Globalization;
using GameEngine.Utils;

namespace GameEngine.UpdateSys;

/// <summary>A resource file in a version list. Its version is the MD5 of its content.</summary>
public sealed class GameResVerEntry : GameVersionEntry
{
    public const int RT_NULL = 0;
    public const int RT_NECESSARY = 1;              // updated at startup
    public const int RT_DOWNLOAD = 2;               // downloaded when it is first loaded
    public const int RT_DOWNLOAD_PRELOAD = 3;       // updated at startup or, if it is outdated later, when it is loaded
    public const int RT_DOWNLOAD_NOPD = 4;          // downloaded when it is loaded, and not saved in the resource folder
    public const int RT_DOWNLOAD_NOPD_PRELOAD = 5;  // like RT_DOWNLOAD_NOPD

    private const int MinFieldCount = 4;
    private const int MaxFieldCount = 7;

    /// <summary>Relative to the resource root.</summary>
    public required string filePath { get; init; }

    public int byteSize { get; init; }

    /// <summary>The Subversion revision of the file's source.</summary>
    public int svnVersion { get; internal set; }

    /// <summary>One of the RT_ constants, plus 10 times the number of the content pack.</summary>
    public int resType { get; init; } = RT_NECESSARY;

    /// <summary>The language of the local copy.</summary>
    public int curlangType { get; set; }

    /// <summary>The language of the server's copy.</summary>
    public int targetlangType { get; init; }

    /// <summary>The content pack that the file belongs to; 0 if it belongs to none.</summary>
    internal int PackId => resType / 10;

    /// <summary>One of the RT_ constants.</summary>
    internal int DownloadMode => resType % 10;

    /// <summary>Parses a line of a list. Logs an error and returns null if the line is malformed.</summary>
    public static GameResVerEntry? CreateFromStr(string str) => Parse(str);

    /// <summary>Parses a line without allocating strings for its numbers, since lists have tens of thousands of lines.</summary>
    internal static GameResVerEntry? Parse(ReadOnlySpan<char> line)
    {
        Span<Range> fields = stackalloc Range[MaxFieldCount + 1];
        var count = line.Split(fields, ',');
        if (count == 1)
        {
            GameLogger.Error("非法的版本信息字符串（没有【{0}】分隔符）：{1}", ',', line.ToString());
            return null;
        }

        if (count < MinFieldCount)
        {
            GameLogger.Error("非法的版本信息字符串（属性数不足{0}）：{1}", MinFieldCount, line.ToString());
            return null;
        }

        if (!TryParseInt(line[fields[2]], out var byteSize))
        {
            GameLogger.Error("非法的版本信息字符串（文件大小格式出错{0})", line.ToString());
            return null;
        }

        if (!TryParseInt(line[fields[3]], out var svnVersion))
        {
            GameLogger.Error("非法的版本信息字符串（文件版本格式出错{0})", line.ToString());
            return null;
        }

        return new GameResVerEntry
        {
            filePath = line[fields[0]].ToString(),
            version = line[fields[1]].ToString(),
            byteSize = byteSize,
            svnVersion = svnVersion,
            resType = count > 4 && TryParseInt(line[fields[4]], out var type) ? type : RT_NECESSARY,
            targetlangType = count > 5 && TryParseInt(line[fields[5]], out var target) ? target : 0,
            curlangType = count > 6 && TryParseInt(line[fields[6]], out var current) ? current : 0,
        };
    }

    /// <summary>Returns a copy that describes the file after its download.</summary>
    public GameResVerEntry ToLocalEntry()
    {
        var copy = (GameResVerEntry)MemberwiseClone();
        copy.curlangType = targetlangType;
        return copy;
    }

    private static bool TryParseInt(ReadOnlySpan<char> text, out int number) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
