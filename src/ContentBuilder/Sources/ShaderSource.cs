using System.Text;

namespace ContentBuilder;

/// <summary>The source of a shader. A line "#include Sky.glsl" is replaced by that file, which is in the same folder.</summary>
internal static class ShaderSource
{
    public const string Extension = ".shader";

    /// <summary>Included files aren't assets themselves.</summary>
    public const string IncludeExtension = ".glsl";

    private const string IncludeDirective = "#include ";

    public static bool ExistsIn(string folder) =>
        Directory.Exists(folder) && Directory.EnumerateFiles(folder, "*" + Extension, SearchOption.AllDirectories).Any();

    public static byte[] Read(string path) => Encoding.UTF8.GetBytes(
        string.Join('\n', File.ReadAllLines(path).Select((line, index) => line.StartsWith(IncludeDirective, StringComparison.Ordinal)
            ? ReadIncludedFile(path, line[IncludeDirective.Length..].Trim(), index + 2)
            : line)) + "\n");

    /// <summary>The included source between #line directives, so errors name the right file and line.</summary>
    private static string ReadIncludedFile(string shaderPath, string fileName, int nextLine)
    {
        var path = Path.Combine(Path.GetDirectoryName(shaderPath)!, fileName);
        return File.Exists(path)
            ? $"#line 1 {fileName}\n{File.ReadAllText(path).TrimEnd()}\n#line {nextLine}"
            : throw new BuildException(shaderPath, $"there is no {fileName} beside it");
    }
}
