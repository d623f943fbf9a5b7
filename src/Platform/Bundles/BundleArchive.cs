using System.IO.Compression;

namespace Platform;

/// <summary>The zip archive of a bundle. Safe from any thread.</summary>
internal sealed class BundleArchive : IDisposable
{
    /// <summary>No deflated file shrinks further, so a greater length is a lie.</summary>
    private const int GreatestRatio = 1032;

    /// <summary>Bytes from which a file may stay on the disk.</summary>
    private const int Long = 1 << 20;

    private readonly Stream _stream;
    private readonly ZipArchive _zip;
    private readonly Lock _lock = new();
    private readonly Dictionary<string, BundleFile> _byName = new(StringComparer.OrdinalIgnoreCase);
    private readonly ILookup<string, BundleFile> _byStem;

    public BundleArchive(Stream stream)
    {
        _stream = stream;
        try
        {
            _zip = new ZipArchive(stream, ZipArchiveMode.Read);
            var files = _zip.Entries.Select(static (entry, index) => new BundleFile(index, entry.FullName)).ToArray();
            foreach (var file in files)
                _byName[file.Name] = file;
            Files = [.. files.Where(file => !_byName.ContainsKey(file.Stem))];
            _byStem = Files.ToLookup(static file => file.Stem, StringComparer.OrdinalIgnoreCase);
        }
        catch
        {
            stream.Dispose();
            throw;
        }
    }

    /// <summary>What other bundles call this one: its path below the resource root without the extension.</summary>
    public string BundleName => _zip.Comment;

    /// <summary>The files that are assets or scenes, in the archive's order.</summary>
    public BundleFile[] Files { get; }

    /// <summary>Finds a file by its name with or without the extension; the full name goes before others.</summary>
    /// <param name="type">The wanted kind of asset; none takes any. For parts of a model it is the model's file.</param>
    public BundleFile? Find(string name, Type? type)
    {
        if (_byName.TryGetValue(name, out var exact) && IsWanted(exact, type))
            return exact;

        foreach (var file in _byStem[name])
        {
            if (IsWanted(file, type))
                return file;
        }

        return Model.HasParts(type) ? Find(name, typeof(Model)) ?? Find(Path.GetDirectoryName(name)!, typeof(Model)) : null;
    }

    /// <summary>The file that tells how to load another one, such as "sky.png.json" for "sky.png".</summary>
    public BundleFile? SettingsOf(BundleFile file) => _byName.GetValueOrDefault(file.Name + ".json");

    public byte[] Read(BundleFile file)
    {
        lock (_lock)
        {
            var entry = _zip.Entries[file.Index];
            if (entry.Length > (entry.CompressedLength + 1) * GreatestRatio || entry.Length > Array.MaxLength)
                throw new InvalidDataException($"its length of {entry.Length} bytes cannot be right");

            var bytes = new byte[entry.Length];
            using (var stream = entry.Open())
                stream.ReadExactly(bytes);
            return Crc32.Of(bytes) == entry.Crc32 ? bytes : throw new InvalidDataException("its checksum is wrong");
        }
    }

    /// <summary>The bytes of a long file at their place on the disk; none if it is short, packed or not there.</summary>
    public FileBytes? FindOnDisk(BundleFile file)
    {
        lock (_lock)
        {
            var entry = _zip.Entries[file.Index];
            if (_stream is not FileStream archive || !File.Exists(archive.Name)
                || entry.Length is < Long or > int.MaxValue || entry.CompressedLength != entry.Length)
            {
                return null;
            }

            // Opening an entry leads the archive's stream to its first byte. An update may have put another archive there.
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

    private static bool IsWanted(BundleFile file, Type? type) =>
        !file.IsScene && (type == null || file.Format.Type.IsAssignableTo(type));
}
