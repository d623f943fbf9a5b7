using System.Globalization;
using System.Text;

namespace Platform;

/// <summary>
/// Reads shader files: GLSL with additional directives, each on a line of its own.
/// <code>
/// #name Map/Water                  the shader's name, in the first line only
/// #queue 3000                      the render queue
/// #texture _MainTex 1 1 1 1        a property, and the color that is used if no texture is set
/// #vector _Color 1 1 1 1           likewise #float and #matrix
/// #vector _Waves[8]                an array, likewise #float
/// #instanced float _Frame 0        a property with a value per instance, likewise #instanced vector
/// #blend alpha                     none, alpha, premultiplied, add, multiply
/// #cull back                       none, back, front
/// #depthTest less                  always, less, lessOrEqual, greater, equal
/// #depthWrite off                  whether depth is written
/// #detail 200                      starts the passes of a detail level
/// #pass                            starts another pass of the same level
/// #vertex                          starts the vertex program, which is optional
/// #fragment                        starts the fragment program
/// #line 1 Mood.glsl                origin of the next line, for error messages; no name means this file
/// </code>
/// Only comments may stand outside of the programs. Blend, cull, depthTest and depthWrite apply to all following passes. Without a vertex
/// program, the fragment program's inputs are uv, uv1, color, normal and worldPosition. Its output is pixel. <see cref="GlslPreamble"/> has
/// the functions that all programs can call.
/// </summary>
internal sealed class ShaderFile
{
    public static readonly ShaderFile Empty = new("");

    private readonly string _name;
    private readonly List<ShaderProperty> _properties = [];
    private readonly List<(int Detail, List<ShaderPass> Passes)> _detailLevels = [];
    private readonly StringBuilder _code = new();
    private readonly List<string> _sourceNames = [""];
    private ShaderPass? _currentPass;
    private int _sourceIndex;
    private int _lineNumber;
    private bool _isVertexCode;
    private bool _isInComment;
    private BlendMode _blendMode;
    private CullMode _cullMode = CullMode.Back;
    private DepthTest _depthTest = DepthTest.Less;
    private bool _writesDepth = true;

    private ShaderFile(string name) => _name = name;

    public int Queue { get; private set; } = RenderQueues.Geometry;

    public IReadOnlyList<ShaderProperty> Properties => _properties;

    /// <summary>Highest detail first.</summary>
    public ShaderDetailLevel[] DetailLevels { get; private set; } = [];

    /// <summary>Returns the name in the first line. Null if there is none.</summary>
    public static string? FindName(string source)
    {
        const string start = "#name ";
        if (!source.StartsWith(start, StringComparison.Ordinal))
            return null;

        var end = source.IndexOf('\n');
        return source[start.Length..(end < 0 ? source.Length : end)].Trim();
    }

    /// <exception cref="FormatException">The source doesn't follow the format above.</exception>
    public static ShaderFile Parse(string name, string source)
    {
        var file = new ShaderFile(name);
        foreach (var line in source.AsSpan().EnumerateLines())
            file.ParseLine(line);

        file.EndCode();
        file.DetailLevels = [.. file._detailLevels
            .OrderByDescending(level => level.Detail)
            .Select(level => new ShaderDetailLevel(level.Detail, [.. level.Passes]))];
        return file;
    }

    private void ParseLine(ReadOnlySpan<char> line)
    {
        _lineNumber++;
        try
        {
            if (line.StartsWith('#') && TryParseDirective(line[1..].ToString()))
                return;

            if (_currentPass == null)
                CheckLineOutsideCode(line.Trim());
            else
                _code.Append(line).Append('\n');
        }
        catch (FormatException exception)
        {
            var file = _sourceIndex == 0 ? "" : _sourceNames[_sourceIndex] + ", ";
            throw new FormatException($"{file}line {_lineNumber}: {exception.Message}");
        }
    }

    /// <summary>Returns false for lines that belong to GLSL.</summary>
    private bool TryParseDirective(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        if (words.Length == 0)
            return false;

        switch (words[0])
        {
            case "name":
                return true;
            case "queue":
                Queue = (int)ParseNumber(words, 1, RenderQueues.Geometry);
                return true;
            case "texture" or "vector" or "float" or "matrix":
                AddProperty(words, isInstanced: false);
                return true;
            case "instanced":
                AddProperty(words[1..], isInstanced: true);
                return true;
            case "blend":
                _blendMode = ParseEnum<BlendMode>(words);
                return true;
            case "cull":
                _cullMode = ParseEnum<CullMode>(words);
                return true;
            case "depthTest":
                _depthTest = ParseEnum<DepthTest>(words);
                return true;
            case "depthWrite":
                _writesDepth = words is [_, "on" or "off", ..] ? words[1] == "on" : throw CreateFormatException(words);
                return true;
            case "detail":
                EndCode();
                _detailLevels.Add(((int)ParseNumber(words, 1, 0), []));
                _currentPass = null;
                return true;
            case "pass":
                EndCode();
                _currentPass = null;
                return true;
            case "vertex" or "fragment":
                BeginCode(isVertexCode: words[0] == "vertex");
                AppendLineDirective();
                return true;
            case "line":
                _lineNumber = (int)ParseNumber(words, 1, 1) - 1;
                _sourceIndex = GetOrAddSourceIndex(words.Length > 2 ? words[2] : "");
                AppendLineDirective();
                return true;
            default:
                return false;
        }
    }

    /// <summary>Throws unless a line outside of the programs is blank or a comment.</summary>
    private void CheckLineOutsideCode(ReadOnlySpan<char> line)
    {
        if (!_isInComment && !line.IsEmpty && !line.StartsWith("//") && !line.StartsWith("/*"))
            throw new FormatException($"\"{line}\" is not a directive; code belongs below #vertex or #fragment.");

        _isInComment = (_isInComment || line.StartsWith("/*")) && !line.Contains("*/", StringComparison.Ordinal);
    }

    /// <summary>Adds a #line directive so that the driver reports errors with their original position.</summary>
    private void AppendLineDirective() => _code.Append(CultureInfo.InvariantCulture, $"#line {_lineNumber + 1} {_sourceIndex}\n");

    private int GetOrAddSourceIndex(string name)
    {
        if (!_sourceNames.Contains(name))
            _sourceNames.Add(name);
        return _sourceNames.IndexOf(name);
    }

    private void AddProperty(string[] words, bool isInstanced)
    {
        if (words.Length < 2)
            throw new FormatException("a property has no name.");

        var kind = ParseEnum<ShaderValueKind>(["", words[0]]);
        var first = ParseNumber(words, 2, kind == ShaderValueKind.Texture ? 1 : 0);
        var value = new Vector4(first, ParseNumber(words, 3, first), ParseNumber(words, 4, first), ParseNumber(words, 5, first));
        var (propertyName, length) = ParseNameAndLength(words[1]);
        if (length > 0 && (isInstanced || kind is not (ShaderValueKind.Float or ShaderValueKind.Vector)))
            throw new FormatException($"\"{words[1]}\" can't be an array.");

        _properties.Add(new ShaderProperty(propertyName, kind, value, length, isInstanced));
    }

    /// <summary>Splits "_Waves[8]" into name and length. The length of single values is 0.</summary>
    private static (string Name, int Length) ParseNameAndLength(string word)
    {
        var open = word.IndexOf('[');
        if (open < 0)
            return (word, 0);
        return word.EndsWith(']') && int.TryParse(word.AsSpan(open + 1, word.Length - open - 2), out var length) && length > 0
            ? (word[..open], length)
            : throw new FormatException($"\"{word}\" is not a valid array.");
    }

    private void BeginCode(bool isVertexCode)
    {
        EndCode();
        if (_detailLevels.Count == 0)
            _detailLevels.Add((0, []));
        if (_currentPass == null)
            _detailLevels[^1].Passes.Add(
                _currentPass = new ShaderPass { ShaderName = _name, Properties = _properties, SourceNames = _sourceNames });

        _currentPass.BlendMode = _blendMode;
        _currentPass.CullMode = _cullMode;
        _currentPass.DepthTest = _depthTest;
        _currentPass.WritesDepth = _writesDepth;
        _isVertexCode = isVertexCode;
    }

    private void EndCode()
    {
        if (_currentPass != null)
        {
            if (_isVertexCode)
                _currentPass.VertexCode = _code.ToString();
            else
                _currentPass.FragmentCode = _code.ToString();
        }

        _code.Clear();
    }

    private static float ParseNumber(string[] words, int index, float fallback)
    {
        if (index >= words.Length)
            return fallback;
        return float.TryParse(words[index], CultureInfo.InvariantCulture, out var value)
            ? value
            : throw new FormatException($"\"{words[index]}\" is not a number.");
    }

    private static T ParseEnum<T>(string[] words) where T : struct, Enum =>
        words.Length > 1 && Enum.TryParse<T>(words[1], ignoreCase: true, out var value)
            ? value
            : throw CreateFormatException(words);

    private static FormatException CreateFormatException(string[] words) => new($"\"{string.Join(' ', words)}\" is not understood.");
}

/// <summary>The passes of a shader at one detail level. Higher levels cost more.</summary>
internal sealed record ShaderDetailLevel(int Detail, ShaderPass[] Passes);
