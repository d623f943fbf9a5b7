using GameEngine.Utils;

namespace GameEngine.UpdateSys;

/// <summary>The major version of a version list. Update packages lead from one major version to another.</summary>
public sealed class GameMajorVersion : GameVersionEntry
{
    private const int FieldCount = 4;

    /// <summary>Parses "#version,5,0,0". Logs an error and returns null if the line is malformed.</summary>
    public static GameMajorVersion? CreateFromStr(string str)
    {
        var fields = str.Split(',');
        if (fields.Length == FieldCount)
            return new GameMajorVersion { version = fields[1] };

        if (fields.Length == 1)
            GameLogger.Error("非法的版本信息字符串（没有【{0}】分隔符）：{1}", ',', str);
        else
            GameLogger.Error("非法的版本信息字符串（属性数不足{0}）：{1}", FieldCount, str);
        return null;
    }
}
