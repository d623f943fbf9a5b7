using System.Text;
using Artwork.Armies;
using Artwork.Stories;
using Model = Artwork.Model;

namespace ContentBuilder;

/// <summary>A file in the folder of a bundle. Some types are converted, and may produce several files.</summary>
internal static class SourceFile
{
    /// <summary>
    /// The extension of links. A link contains the path of the file to use instead, either absolute or relative to the link's folder.
    /// </summary>
    public const string LinkExtension = ".link";

    /// <summary>Returns the files that the result depends on: the file itself, and the files that it refers to.</summary>
    /// <exception cref="BuildException">The file is a link that leads back to itself.</exception>
    public static IReadOnlyList<string> FindInputs(string path)
    {
        var inputs = new List<string> { path };
        while (Path.GetExtension(path) == LinkExtension)
        {
            path = Path.GetFullPath(ReadLinkTarget(path));
            if (inputs.Contains(path))
                throw new BuildException(inputs[0], "this link leads back to itself");
            inputs.Add(path);
        }

        if (Path.GetExtension(path) == ClipTable.Extension)
            inputs.AddRange(ClipTable.GetFigurePaths(path));
        return inputs;
    }

    /// <summary>Returns the names and contents of the files for the bundle.</summary>
    /// <param name="name">The path of the file in the folder of the bundle.</param>
    public static IReadOnlyList<(string Name, byte[] Content)> Read(string path, string name)
    {
        try
        {
            return [.. Convert(path, name)];
        }
        catch (Exception error) when (error is not BuildException)
        {
            throw new BuildException(path, error.Message);
        }
    }

    /// <summary>Throws if two files would get the same name.</summary>
    public static void CheckUniqueNames(IEnumerable<(string Name, string Source)> files)
    {
        foreach (var same in files.GroupBy(static file => file.Name, StringComparer.OrdinalIgnoreCase))
        {
            if (same.Skip(1).FirstOrDefault() is (_, { } second))
                throw new BuildException(second, $"{same.First().Source} becomes {same.Key} too");
        }
    }

    public static string ReadLinkTarget(string link)
    {
        var target = Path.Combine(Path.GetDirectoryName(link)!, File.ReadAllText(link, Encoding.UTF8).Trim());
        return File.Exists(target) ? target : throw new BuildException(link, $"there is no {target}");
    }

    private static IEnumerable<(string Name, byte[] Content)> Convert(string path, string name) => Path.GetExtension(path) switch
    {
        LinkExtension => Read(ReadLinkTarget(path), Path.ChangeExtension(name, null)),
        Model.Extension => Model.Read(path).ToFiles(Path.ChangeExtension(name, null)),
        Drawing.Extension => Drawing.Read(path).ToFiles(Path.ChangeExtension(name, null)),
        Figure.Extension => FigureFiles.Create(Figure.Read(path), Path.ChangeExtension(name, null)),
        Sound.Extension => [(Path.ChangeExtension(name, ".wav"), Sound.Read(path).ToWav())],
        ClipTable.Extension => [(Path.ChangeExtension(name, ".bytes"), ClipTable.Write(path))],
        FormationTable.Extension => [(Path.ChangeExtension(name, ".bytes"), FormationTable.Write(path))],
        StoryAndGuideTables.StoryExtension => [(Path.ChangeExtension(name, ".bytes"), StoryAndGuideTables.ConvertStories(path))],
        StoryAndGuideTables.GuideExtension => [(Path.ChangeExtension(name, ".bytes"), StoryAndGuideTables.ConvertGuides(path))],
        ShaderSource.Extension => [(name, ShaderSource.Read(path))],
        ShaderSource.IncludeExtension => [],
        _ when Path.GetFileName(path) == StoryAndGuideTables.SchemaFileName => [],
        _ => [(name, File.ReadAllBytes(path))],
    };
}
