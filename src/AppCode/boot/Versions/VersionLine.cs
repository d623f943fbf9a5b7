using System.Globalization;
using GameEngine.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Takes the lines of version lists apart.</summary>
internal static class VersionLine
{
    /// <summary>The fields between the commas; none, with an error line, when there are too few.</summary>
    public static string[]? Split(string line, int least)
    {
        var fields = line.Split(',');
        if (fields.Length >= least)
            return fields;

        if (fields.Length == 1)
            GameLogger.Error("非法的版本信息字符串（没有【{0}】分隔符）：{1}", ',', line);
        else
            GameLogger.Error("非法的版本信息字符串（属性数不足{0}）：{1}", least, line);
        return null;
    }

    public static bool TryNumber(string text, out int number) =>
        int.TryParse(text, NumberStyles.Integer, CultureInfo.InvariantCulture, out number);
}
