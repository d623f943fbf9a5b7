using System.Text.Json;

namespace Platform;

/// <summary>The input of a decoder: a file in a bundle, and its import settings.</summary>
internal sealed class AssetSource(BundleArchive archive, BundleFile file)
{
    public string Stem => file.Stem;

    public byte[] Bytes => field ??= archive.Read(file);

    public JsonElement Json => ContentJson.Parse(Bytes);

    /// <summary>The JSON of a template or scene, whose components may have empty references.</summary>
    public JsonElement TemplateJson => ContentJson.Parse(Bytes, nullableField: "components");

    /// <summary>The file's import settings, such as "sky.png.json" for "sky.png"; null if there are none.</summary>
    public JsonElement? ImportSettings =>
        archive.FindImportSettings(file) is { } settings ? ContentJson.Parse(archive.Read(settings)) : null;

    /// <summary>Returns the file for streaming. Large uncompressed files are read from disk on demand, all others from memory.</summary>
    public FileBytes GetFileContent() => archive.OpenForStreaming(file) ?? new FileBytes(Bytes);
}
