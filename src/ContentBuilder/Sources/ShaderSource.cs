using System.Text;

namespace ContentBuilder;

/// <summary>A shader's text. Its line "#include Sky.glsl" stands for the file of that name beside it.</summary>
internal static class ShaderSource
{
    public const string Extension = ".shader";

    /// <summary>What shaders include is no asset of its own.</summary>
    public const string SharedExtension = ".glsl";

    private const string Include = "#include ";

    public static byte[] Read(string path) => Encoding.UTF8.GetBytes(
        string.Join('\n', File.ReadAllLines(path).Select(line => line.StartsWith(Include, StringComparison.Ordinal)
            ? ReadShared(path, line[Include.Length..].Trim())
            : line)) + "\n");

    private static string ReadShared(string shader, string name)
    {
        var path = Path.Combine(Path.GetDirectoryName(shader)!, name);
        return File.Exists(path) ? File.ReadAllText(path).TrimEnd() : throw new BuildException(shader, $"there is no {name} beside it");
    }
}
