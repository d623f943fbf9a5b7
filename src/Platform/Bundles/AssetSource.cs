using System.Text.Json;

namespace Platform;

/// <summary>A file's bytes on their way to becoming an asset.</summary>
internal sealed class AssetSource(BundleArchive archive, BundleFile file)
{
    private static readonly JsonDocumentOptions s_jsonOptions = new()
    {
        AllowTrailingCommas = true,
        CommentHandling = JsonCommentHandling.Skip,
        MaxDepth = 200,
    };

    public string Stem => file.Stem;

    public byte[] Bytes => field ??= archive.Read(file);

    public JsonElement Json => Parse(Bytes);

    /// <summary>The file "picture.png.json" for "picture.png", or none.</summary>
    public JsonElement? Settings =>
        archive.SettingsOf(file) is { } settings ? Parse(archive.Read(settings)) : null;

    /// <summary>The bytes to read bit by bit: those of long files stay where they are.</summary>
    public FileBytes LeaveOnDisk() => archive.FindOnDisk(file) ?? new FileBytes(Bytes);

    private static JsonElement Parse(byte[] bytes)
    {
        // Some editors put a mark in front of UTF-8.
        var text = bytes.AsMemory(bytes.AsSpan().StartsWith("\uFEFF"u8) ? 3 : 0);
        try
        {
            return JsonDocument.Parse(text, s_jsonOptions).RootElement;
        }
        catch (JsonException error)
        {
            // The parser counts lines from 0, unlike all editors.
            var line = error.LineNumber + 1;
            throw new JsonException($"line {line}: {error.Message.Split(" LineNumber:")[0]}", error.Path, line, error.BytePositionInLine, error);
        }
    }
}
