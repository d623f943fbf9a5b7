using System.Text.Json;

namespace Platform;

/// <summary>The input of a decoder: a file in a bundle, and its import settings.</summary>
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

    /// <summary>The file's import settings, such as "sky.png.json" for "sky.png"; null if there are none.</summary>
    public JsonElement? ImportSettings =>
        archive.FindImportSettings(file) is { } settings ? Parse(archive.Read(settings)) : null;

    /// <summary>Returns the file for streaming. Large uncompressed files are read from disk on demand, all others from memory.</summary>
    public FileBytes GetFileContent() => archive.OpenForStreaming(file) ?? new FileBytes(Bytes);

    private static JsonElement Parse(byte[] bytes)
    {
        // Some editors write a byte order mark.
        var text = bytes.AsMemory(bytes.AsSpan().StartsWith("\uFEFF"u8) ? 3 : 0);
        try
        {
            return JsonDocument.Parse(text, s_jsonOptions).RootElement;
        }
        catch (JsonException error)
        {
            // The parser counts lines from 0, unlike editors.
            var line = error.LineNumber + 1;
            throw new JsonException($"line {line}: {error.Message.Split(" LineNumber:")[0]}", error.Path, line, error.BytePositionInLine, error);
        }
    }
}
