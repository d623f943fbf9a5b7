using System.Text;

namespace ContentBuilder;

/// <summary>The source of a shader. A line "#include Sky.glsl" is replaced by that file, which is in the same folder.</summary>
internal static class ShaderSource
{
    public const string Extension = ".shader";

    /// <summary>Included files aren't assets themselves.</summary>
    public const string SharedExtension = ".glsl";

    private const string Include = "#include ";

    public static bool ExistsIn(string folder) =>
        Directory.Exists(folder) && Directory.EnumerateFiles(folder, "*" + Extension, SearchOption.AllDirectories).Any();

    public static byte[] Read(string path) => Encoding.UTF8.GetBytes(
        string.Join('\n', File.ReadAllLines(path).Select((line, index) => line.StartsWith(Include, StringComparison.Ordinal)
            ? ReadShared(path, line[Include.Length..].Trim(), index + 2)
            : line)) + "\n");

    /// <summary>The included source between #line directives, so errors name the right file and line.</summary>
    private static string ReadShared(string shader, string name, int nextLine)
    {
        var path = Path.Combine(Path.GetDirectoryName(shader)!, name);
        return File.Exists(path)
            ? $"#line 1 {name}\n{File.ReadAllText(path).TrimEnd()}\n#line {nextLine}"
            : throw new BuildException(shader, $"there is no {name} beside it");
    }
}
