using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Platform;

/// <summary>Integers and strings by key that are kept between runs. Changes are saved after a second, and on Dispose.</summary>
public sealed partial class SettingsStore : IDisposable
{
    private static readonly TimeSpan s_saveDelay = TimeSpan.FromSeconds(1);

    /// <summary>Players may edit the file, so trailing commas and comments are accepted. The next save removes them.</summary>
    private static readonly JsonDocumentOptions s_jsonOptions = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
    };

    private readonly string _path;
    private readonly ITimer _saveTimer;
    private readonly Lock _valuesLock = new();
    private readonly Lock _fileLock = new();
    private readonly Dictionary<string, (int Number, string? Text)> _values = [];
    private bool _hasUnsavedChanges;
    private bool _isSaveScheduled;

    internal SettingsStore(string path, TimeProvider timeProvider)
    {
        _path = path;
        _saveTimer = timeProvider.CreateTimer(_ => Save(), null, Timeout.InfiniteTimeSpan, Timeout.InfiniteTimeSpan);
        ReadFile();
    }

    /// <summary>Whether the last save failed. The game can then inform the player.</summary>
    public bool HasSaveFailed { get; private set; }

    /// <summary>Whether the file was damaged when it was loaded, so its values are lost.</summary>
    public bool WasDamaged { get; private set; }

    public bool Has(string key)
    {
        lock (_valuesLock)
            return _values.ContainsKey(key);
    }

    /// <summary>Returns the fallback if the key is unknown or holds a string.</summary>
    public int GetInt(string key, int fallback = 0)
    {
        lock (_valuesLock)
            return _values.TryGetValue(key, out var value) && value.Text == null ? value.Number : fallback;
    }

    /// <summary>Returns the fallback if the key is unknown or holds an integer.</summary>
    public string GetString(string key, string fallback = "")
    {
        lock (_valuesLock)
            return _values.TryGetValue(key, out var value) && value.Text != null ? value.Text : fallback;
    }

    public void Set(string key, int value) => Set(key, (value, null));

    public void Set(string key, string value) => Set(key, (0, value));

    /// <summary>Saves pending changes.</summary>
    public void Dispose()
    {
        _saveTimer.Dispose();
        Save();
    }

    /// <summary>Saves pending changes immediately. Thread-safe.</summary>
    internal void Save()
    {
        // One thread at a time, so an older state never overwrites a newer one.
        lock (_fileLock)
        {
            if (SerializeIfChanged() is not { } json)
                return;

            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(_path)!);
                AtomicFile.Write(_path, Encoding.UTF8.GetBytes(json));
                HasSaveFailed = false;
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                GameConsole.Error($"{_path} cannot be written: {error.Message}");
                HasSaveFailed = true;

                // The next save tries again.
                lock (_valuesLock)
                    _hasUnsavedChanges = true;
            }
        }
    }

    /// <summary>Matches an escaped surrogate, such as \uD83D, with the escaped backslashes before it.</summary>
    [GeneratedRegex(@"(?<!\\)((?:\\\\)*)\\u([dD][89a-fA-F][0-9a-fA-F]{2})")]
    private static partial Regex EscapedSurrogateRegex();

    private void Set(string key, (int, string?) value)
    {
        lock (_valuesLock)
        {
            if (_values.TryGetValue(key, out var old) && old == value)
                return;

            _values[key] = value;
            _hasUnsavedChanges = true;
            if (!_isSaveScheduled)
                _saveTimer.Change(s_saveDelay, Timeout.InfiniteTimeSpan);
            _isSaveScheduled = true;
        }
    }

    private void ReadFile()
    {
        if (!File.Exists(_path))
            return;

        var invalidKeys = new List<string>();
        try
        {
            // Unescapes surrogates, since the JSON parser rejects unpaired ones. The UTF-8 encoder replaces those by "\uFFFD".
            var text = EscapedSurrogateRegex().Replace(
                File.ReadAllText(_path), static match => match.Groups[1].Value + (char)Convert.ToInt32(match.Groups[2].Value, 16));
            using var file = JsonDocument.Parse(Encoding.UTF8.GetBytes(text), s_jsonOptions);
            foreach (var entry in file.RootElement.EnumerateObject())
            {
                if (!TryReadValue(entry.Name, entry.Value))
                    invalidKeys.Add(entry.Name);
            }
        }
        catch (Exception error)
        {
            // The next save would overwrite the file, but the player may still want to repair it.
            _values.Clear();
            WasDamaged = true;
            var backupPath = FindUnusedBackupPath();
            File.Move(_path, backupPath);
            var reason = error is JsonException jsonError ? JsonErrors.Format(jsonError) : error.Message;
            GameConsole.Error($"{_path} can't be read and was renamed to {backupPath}: {reason}");
            return;
        }

        if (invalidKeys.Count > 0)
            ReportInvalidEntries(invalidKeys);
    }

    private bool TryReadValue(string key, JsonElement value)
    {
        if (value.ValueKind is JsonValueKind.True or JsonValueKind.False)
            _values[key] = (value.GetBoolean() ? 1 : 0, null);
        else if (value.ValueKind == JsonValueKind.String)
            _values[key] = (0, value.GetString());
        else if (value.ValueKind == JsonValueKind.Number && value.TryGetInt32(out var number))
            _values[key] = (number, null);
        else
            return false;
        return true;
    }

    /// <summary>Warns about invalid entries and backs up the file, since the next save removes them.</summary>
    private void ReportInvalidEntries(List<string> invalidKeys)
    {
        var backupPath = FindUnusedBackupPath();
        GameConsole.Warn($"{_path}: ignored values that are neither integers nor strings: {string.Join(", ", invalidKeys)}. {backupPath} is a copy of the file.");
        try
        {
            File.Copy(_path, backupPath);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            GameConsole.Error($"{backupPath} cannot be written: {error.Message}");
        }
    }

    private string FindUnusedBackupPath()
    {
        var name = _path + ".damaged";
        for (var i = 2; Path.Exists(name); i++)
            name = $"{_path}.damaged{i}";
        return name;
    }

    /// <summary>Returns the JSON to write, or null if nothing changed. The values aren't locked while the file is written.</summary>
    private string? SerializeIfChanged()
    {
        lock (_valuesLock)
        {
            _isSaveScheduled = false;
            if (!_hasUnsavedChanges)
                return null;

            _hasUnsavedChanges = false;
            var json = new JsonObject();
            foreach (var (key, value) in _values)
                json[key] = value.Text == null ? JsonValue.Create(value.Number) : JsonValue.Create(value.Text);
            return json.ToString();
        }
    }
}
