using System.Text;
using Artwork.Armies;
using Artwork.Stories;
using Model = Artwork.Model;

namespace ContentBuilder;

/// <summary>A file in a bundle's folder, which may stand for others.</summary>
internal static class SourceFile
{
    /// <summary>Holds the path of a file that is taken in its place: of this machine, or from its own folder on.</summary>
    public const string Link = ".link";

    /// <summary>The files that make up the one: itself, and what it links to.</summary>
    public static IEnumerable<string> InputsOf(string path) => Path.GetExtension(path) switch
    {
        Link => [path, .. InputsOf(TargetOf(path))],
        ClipTable.Extension => [path, .. ClipTable.InputsOf(path)],
        _ => [path],
    };

    /// <summary>The names and contents that the bundle gets.</summary>
    /// <param name="name">The file's place in the bundle's folder.</param>
    public static IEnumerable<(string Name, byte[] Content)> Read(string path, string name) => Path.GetExtension(path) switch
    {
        Link => Read(TargetOf(path), Path.ChangeExtension(name, null)),
        Model.Extension => Model.Read(path).ToFiles(Path.ChangeExtension(name, null)),
        Drawing.Extension => Drawing.Read(path).ToFiles(Path.ChangeExtension(name, null)),
        Figure.Extension => FigureFiles.Make(Figure.Read(path), Path.ChangeExtension(name, null)),
        Sound.Extension => [(Path.ChangeExtension(name, ".wav"), Sound.Read(path).ToWave())],
        ClipTable.Extension => [(Path.ChangeExtension(name, ".bytes"), ClipTable.Write(path))],
        FormationTable.Extension => [(Path.ChangeExtension(name, ".bytes"), FormationTable.Write(path))],
        RecordTable.Stories => [(Path.ChangeExtension(name, ".bytes"), RecordTable.WriteStories(path))],
        RecordTable.Guides => [(Path.ChangeExtension(name, ".bytes"), RecordTable.WriteGuides(path))],
        ShaderSource.Extension => [(name, ShaderSource.Read(path))],
        ShaderSource.SharedExtension => [],
        _ when Path.GetFileName(path) == RecordTable.Schema => [],
        _ => [(name, File.ReadAllBytes(path))],
    };

    /// <summary>Refuses two that become the same file.</summary>
    public static void CheckNames(IEnumerable<(string Name, string Source)> files)
    {
        foreach (var same in files.GroupBy(static file => file.Name, StringComparer.OrdinalIgnoreCase))
        {
            if (same.Skip(1).FirstOrDefault() is (_, { } second))
                throw new BuildException(second, $"{same.First().Source} becomes {same.Key} too");
        }
    }

    public static string TargetOf(string link)
    {
        var target = Path.Combine(Path.GetDirectoryName(link)!, File.ReadAllText(link, Encoding.UTF8).Trim());
        return File.Exists(target) ? target : throw new BuildException(link, $"there is no {target}");
    }
}
