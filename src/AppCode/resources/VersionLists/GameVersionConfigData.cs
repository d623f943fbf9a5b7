using GameEngine.Utils;

namespace GameEngine.UpdateSys;

/// <summary>The settings in a version list.</summary>
public sealed class GameVersionConfigData
{
    public const string HEAD_STR = "#config";
    public const char DELIM_CHAR = ',';
    public const char DICT_CHAR = ':';

    private Dictionary<string, string>? _values;

    /// <summary>Parses a line such as "#config,a:1,b:2" and replaces the current settings.</summary>
    public void CreateFromStr(string content)
    {
        GameLogger.Warning("GameVersionConfigData CreateFromStr {0}", content);
        _values = [];
        foreach (var field in content.Split(DELIM_CHAR)[1..])
        {
            if (field.Split(DICT_CHAR) is [var key, var value])
                _values[key] = value;
        }

        GameLogger.Warning("GameVersionConfigData values: {0}", _values.Count);
    }

    public string? GetValue(string key) => _values?.GetValueOrDefault(key);

    public void SetValue(string key, string value) => (_values ??= [])[key] = value;

    /// <summary>Returns the line that <see cref="CreateFromStr"/> parses.</summary>
    public override string ToString() =>
        HEAD_STR + string.Concat((_values ?? []).Select(static pair => $"{DELIM_CHAR}{pair.Key}{DICT_CHAR}{pair.Value}"));
}
