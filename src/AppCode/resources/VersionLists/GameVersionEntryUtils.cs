using System.Globalization;
using System.Text;
using Plugins.Utils;

namespace GameEngine.UpdateSys;

/// <summary>Reads and writes version lists.</summary>
public static class GameVersionEntryUtils
{
    internal const string MajorVersionTag = "#version";

    /// <summary>Parses a whole list. Logs an error for each malformed line.</summary>
    public static GameVersionData LoadVersionsInfoFromStr(string? str)
    {
        var data = new GameVersionData();
        foreach (var line in EnumerateLines(str))
        {
            if (line[0] != '#')
            {
                if (GameResVerEntry.Parse(line) is { } resource)
                    data.resVerDict[resource.filePath] = resource;
            }
            else if (line.StartsWith(MajorVersionTag))
            {
                data.majorVer = GameMajorVersion.CreateFromStr(line.ToString());
            }
            else if (line.StartsWith(GameVersionConfigData.HEAD_STR))
            {
                data.config.CreateFromStr(line.ToString());
            }
            else if (GameUpdatePkgVerEntry.CreateFromStr(line.ToString()) is { } package)
            {
                data.pkgVerDict[package.filePath] = package;
            }
        }

        return data;
    }

    /// <summary>Returns the version of a file with this content, which is its MD5.</summary>
    public static string GenVersion(byte[] content) => MD5Hash.Get(content);

    /// <summary>Writes a list in the format that <see cref="LoadVersionsInfoFromStr"/> reads.</summary>
    internal static void WriteList(GameVersionData data, StringBuilder output)
    {
        var culture = CultureInfo.InvariantCulture;
        if (data.majorVer != null)
            output.Append($"{MajorVersionTag},{data.majorVer.version},0,0\n");
        output.Append(data.config).Append('\n');
        foreach (var package in data.pkgVerDict.Values)
            output.Append(culture, $"#pkg,{package.filePath},{package.version},{package.byteSize}\n");

        foreach (var file in data.resVerDict.Values)
        {
            // The header of an update package's list may have been parsed as a file.
            if (file.filePath.StartsWith('#'))
                continue;

            output.Append(culture, $"{file.filePath},{file.version},{file.byteSize},{file.svnVersion},");
            output.Append(culture, $"{file.resType},{file.targetlangType},{file.curlangType}\n");
        }
    }

    /// <summary>The lines that aren't empty. Carriage returns are replaced by spaces.</summary>
    internal static LineEnumerator EnumerateLines(string? text) => new((text ?? "").Replace('\r', ' '));

    internal ref struct LineEnumerator(string text)
    {
        private ReadOnlySpan<char> _remainingText = text;

        public ReadOnlySpan<char> Current { get; private set; }

        public readonly LineEnumerator GetEnumerator() => this;

        public bool MoveNext()
        {
            _remainingText = _remainingText.TrimStart('\n');
            if (_remainingText.IsEmpty)
                return false;

            var end = _remainingText.IndexOf('\n');
            Current = end < 0 ? _remainingText : _remainingText[..end];
            _remainingText = _remainingText[Current.Length..];
            return true;
        }
    }
}
