namespace LuaInterface.ProtocolBuffers;

/// <summary>Splits a schema's source into words, string literals and single characters. Comments are skipped.</summary>
internal sealed class SchemaTokenizer(string text)
{
    private int _position;

    /// <summary>Peeks at the next token; empty at the end.</summary>
    public string Next
    {
        get
        {
            var position = _position;
            var token = Take();
            _position = position;
            return token;
        }
    }

    /// <summary>Reads the next token; empty at the end. String literals keep their opening quote.</summary>
    public string Take()
    {
        SkipSpace();
        if (_position >= text.Length)
            return "";

        var start = _position;
        if (text[start] is '"' or '\'')
            return TakeText();
        while (_position < text.Length && IsWordPart(text[_position]))
            _position++;
        if (_position == start)
            _position++;
        return text[start.._position];
    }

    public bool TryTake(string token)
    {
        if (Next != token)
            return false;

        Take();
        return true;
    }

    public void Expect(string token)
    {
        var found = Take();
        if (found != token)
            throw CreateError($"'{token}' expected, got '{found}'");
    }

    public int TakeNumber()
    {
        var isNegative = TryTake("-");
        var token = Take();
        if (!TryParse(token, out var number))
            throw CreateError($"a number expected, got '{token}'");
        return isNegative ? -number : number;
    }

    public SchemaException CreateError(string message) =>
        new($"line {text.AsSpan(0, Math.Min(_position, text.Length)).Count('\n') + 1}: {message}");

    private static bool IsWordPart(char c) => char.IsAsciiLetterOrDigit(c) || c is '_' or '.';

    private static bool TryParse(string token, out int number) => token.StartsWith("0x", StringComparison.OrdinalIgnoreCase)
        ? int.TryParse(token.AsSpan(2), System.Globalization.NumberStyles.HexNumber, null, out number)
        : int.TryParse(token, out number);

    private string TakeText()
    {
        var start = _position++;
        while (_position < text.Length && text[_position] != text[start])
            _position += text[_position] == '\\' ? 2 : 1;
        if (_position >= text.Length)
            throw CreateError("unterminated string");
        return text[start.._position++];
    }

    private void SkipSpace()
    {
        while (_position < text.Length)
        {
            if (char.IsWhiteSpace(text[_position]))
                _position++;
            else if (string.CompareOrdinal(text, _position, "//", 0, 2) == 0)
                SkipTo("\n");
            else if (string.CompareOrdinal(text, _position, "/*", 0, 2) == 0)
                SkipTo("*/");
            else
                return;
        }
    }

    private void SkipTo(string end)
    {
        var found = text.IndexOf(end, _position + 2, StringComparison.Ordinal);
        _position = found < 0 ? text.Length : found + end.Length;
    }
}
