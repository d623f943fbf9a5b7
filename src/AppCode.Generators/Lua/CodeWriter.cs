using System.Text;

namespace AppCode.Generators.Lua;

/// <summary>Builds indented lines of code.</summary>
internal sealed class CodeWriter
{
    private readonly StringBuilder _text = new();
    private int _depth = 1;

    public void WriteLine(string line) => _text.Append(' ', _depth * 4).Append(line).Append('\n');

    /// <summary>Writes a line and starts a block in braces below it.</summary>
    public void OpenBlock(string line)
    {
        WriteLine(line);
        WriteLine("{");
        _depth++;
    }

    public void CloseBlock(string closingLine = "}")
    {
        _depth--;
        WriteLine(closingLine);
    }

    public override string ToString() => _text.ToString();
}
