using System.Globalization;
using GameEngine.Utils;

namespace GameEngine.UpdateSys;

/// <summary>An archive with many changed files. Its version is only used in its URL.</summary>
public sealed class GameUpdatePkgVerEntry : GameVersionEntry
{
    private const int FieldCount = 4;

    /// <summary>Relative to the base URL of all packages.</summary>
    public required string filePath { get; init; }

    public int byteSize { get; init; }

    /// <summary>Parses "#pkg,path,version,size". Logs an error and returns null if the line is malformed.</summary>
    public static GameUpdatePkgVerEntry? CreateFromStr(string str)
    {
        var text = str[1..];
        var fields = text.Split(',');
        if (fields.Length == 1)
        {
            GameLogger.Error("非法的版本信息字符串（没有【{1}】分隔符）：{0}", text, ',');
            return null;
        }

        if (fields.Length != FieldCount)
        {
            GameLogger.Error("非法的版本信息字符串（属性数不足{1}）：{0}", text, FieldCount);
            return null;
        }

        if (!int.TryParse(fields[3], NumberStyles.Integer, CultureInfo.InvariantCulture, out var byteSize))
        {
            GameLogger.Error("非法的版本信息字符串（文件大小格式出错{0})", text);
            return null;
        }

        return new GameUpdatePkgVerEntry { filePath = fields[1], version = fields[2], byteSize = byteSize };
    }
}
