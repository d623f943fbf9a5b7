using System.IO.Compression;

namespace Platform;

/// <summary>The zip archive of a bundle. Thread-safe.</summary>
internal sealed class BundleArchive : IDisposable
{
    /// <summary>Deflate's best ratio. A file that claims more is corrupt.</summary>
    private const int MaxCompressionRatio = 1032;

    /// <summary>Minimum size in bytes of files that can be streamed from disk.</summary>
    private const int MinStreamedFileSize = 1 << 20;

    private readonly Stream _stream;
    private readonly ZipArchive _zip;
    private readonly Lock _lock = new();
    private readonly Dictionary<string, BundleFile> _filesByName = new(StringComparer.OrdinalIgnoreCase);
    private readonly ILookup<string, BundleFile> _filesByStem;

    public BundleArchive(Stream stream)
    {
        _stream = stream;
        try
        {
            _zip = new ZipArchive(stream, ZipArchiveMode.Read);
            var files = _zip.Entries.Select(static (entry, index) => new BundleFile(index, entry.FullName)).ToArray();
            foreach (var file in files)
                _filesByName[file.Name] = file;
            Files = [.. files.Where(file => !_filesByName.ContainsKey(file.Stem))];
            _filesByStem = Files.ToLookup(static file => file.Stem, StringComparer.OrdinalIgnoreCase);
        }
        catch
        {
            stream.Dispose();
            throw;
        }
    }

    /// <summary>Name by which other bundles refer to this one: its path in the package folder, without extension.</summary>
    public string BundleName => _zip.Comment;

    /// <summary>The files that are assets or scenes, in archive order.</summary>
    public BundleFile[] Files { get; }

    /// <summary>Finds a file by its name, with or without extension. An exact match wins.</summary>
    /// <param name="assetType">Null for any. For a part of a model, such as a clip, the model's file is returned.</param>
    public BundleFile? Find(string name, Type? assetType)
    {
        if (_filesByName.TryGetValue(name, out var exact) && MatchesType(exact, assetType))
            return exact;

        foreach (var file in _filesByStem[name])
        {
            if (MatchesType(file, assetType))
                return file;
        }

        return Model.CanContain(assetType) ? Find(name, typeof(Model)) ?? Find(Path.GetDirectoryName(name)!, typeof(Model)) : null;
    }

    /// <summary>
    /// Returns the file with another file's import settings, such as "sky.png.json" for "sky.png"; null if there is none.
    /// </summary>
    public BundleFile? FindImportSettings(BundleFile file) => _filesByName.GetValueOrDefault(file.Name + ".json");

    public byte[] Read(BundleFile file)
    {
        lock (_lock)
        {
            var entry = _zip.Entries[file.EntryIndex];
            if (entry.Length > (entry.CompressedLength + 1) * MaxCompressionRatio || entry.Length > Array.MaxLength)
                throw new InvalidDataException($"its length of {entry.Length} bytes cannot be right");

            var bytes = new byte[entry.Length];
            using (var stream = entry.Open())
                stream.ReadExactly(bytes);
            return Crc32.Compute(bytes) == entry.Crc32 ? bytes : throw new InvalidDataException("its checksum is wrong");
        }
    }

    /// <summary>Returns a large file for reading from disk. Null if it is small or compressed, or if the archive isn't on disk.</summary>
    public FileBytes? OpenForStreaming(BundleFile file)
    {
        lock (_lock)
        {
            var entry = _zip.Entries[file.EntryIndex];
            if (_stream is not FileStream archive || !File.Exists(archive.Name)
                || entry.Length is < MinStreamedFileSize or > int.MaxValue || entry.CompressedLength != entry.Length)
            {
                return null;
            }

            // Opening an entry moves the archive's stream to the entry's first byte. The checksum differs if an update has replaced the
            // archive.
            using (entry.Open())
            {
                var bytes = new FileBytes(File.OpenHandle(archive.Name, share: FileShare.ReadWrite | FileShare.Delete), archive.Position, (int)entry.Length);
                return bytes.ComputeChecksum() == entry.Crc32 ? bytes : null;
            }
        }
    }

    public void Dispose()
    {
        lock (_lock)
            _zip.Dispose();
    }

    private static bool MatchesType(BundleFile file, Type? assetType) =>
        !file.IsScene && (assetType == null || file.Format.Type.IsAssignableTo(assetType));
}
