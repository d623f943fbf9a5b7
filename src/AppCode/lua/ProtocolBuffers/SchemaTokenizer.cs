/*
 * Cuts schema text into tokens on demand, with the position as its only state. ReadToken does the
 * scanning: it skips blanks and comments, then returns a literal, a run of word characters or one
 * other character. NextToken and TryConsume look ahead by reading a token and setting the position
 * back, while Expect and ReadNumber turn an unsuitable token into an error with its line.
 */
namespace LuaInterface.ProtocolBuffers;

/// <summary>Splits a schema's source into words, string literals and single characters. Comments are skipped.</summary>
internal sealed class SchemaTokenizer(string text)
{
    private int _position;

    /// <summary>Peeks at the next token; empty at the end.</summary>
    public string NextToken
    {
        get
        {
            var position = _position;
            var token = ReadToken();
            _position = position;
            return token;
        }
    }

    /// <summary>Reads the next token; empty at the end. String literals keep their opening quote.</summary>
    public string ReadToken()
    {
        SkipWhitespaceAndComments();
        if (_position >= text.Length)
            return "";

        var start = _position;
        if (text[start] is '"' or '\'')
            return ReadString();
        while (_position < text.Length && IsWordCharacter(text[_position]))
            _position++;
        // No word character was found, so a single sign such as "{" is the token. Without this
        // step the position would stand still.
        if (_position == start)
            _position++;
        return text[start.._position];
    }

    public bool TryConsume(string token)
    {
        if (NextToken != token)
            return false;

        ReadToken();
        return true;
    }

    public void Expect(string token)
    {
        var found = ReadToken();
        if (found != token)
            throw CreateError($"'{token}' expected, got '{found}'");
    }

    public int ReadNumber()
    {
        // The minus sign isn't a word character, so it comes as a separate token before the
        // digits.
        var isNegative = TryConsume("-");
        var token = ReadToken();
        if (!TryParseNumber(token, out var number))
            throw CreateError($"a number expected, got '{token}'");
        return isNegative ? -number : number;
    }

    /// <summary>
    /// The line is one more than the number of line breaks before the position. The limit is needed
    /// because ReadString can step past the end after a final backslash.
    /// </summary>
    public ProtocolBuffersException CreateError(string message) =>
        new($"line {text.AsSpan(0, Math.Min(_position, text.Length)).Count('\n') + 1}: {message}");

    /// <summary>
    /// The dot counts as part of a word, so Game.Item and 1.5 are single tokens.
    /// </summary>
    private static bool IsWordCharacter(char c) => char.IsAsciiLetterOrDigit(c) || c is '_' or '.';

    /// <summary>
    /// The prefix is cut off because the hex style doesn't accept it: 0x1F is parsed as 1F and
    /// gives 31.
    /// </summary>
    private static bool TryParseNumber(string token, out int number) => token.StartsWith("0x", StringComparison.OrdinalIgnoreCase)
        ? int.TryParse(token.AsSpan(2), System.Globalization.NumberStyles.HexNumber, null, out number)
        : int.TryParse(token, out number);

    private string ReadString()
    {
        var start = _position++;
        // A backslash takes the next character with it, so an escaped quote doesn't end the
        // literal. Neither does a quote of the other kind.
        while (_position < text.Length && text[_position] != text[start])
            _position += text[_position] == '\\' ? 2 : 1;
        if (_position >= text.Length)
            throw CreateError("unterminated string");
        // The range uses the position before the increment: the closing quote is left out of the
        // token but still consumed.
        return text[start.._position++];
    }

    private void SkipWhitespaceAndComments()
    {
        while (_position < text.Length)
        {
            if (char.IsWhiteSpace(text[_position]))
                _position++;
            else if (string.CompareOrdinal(text, _position, "//", 0, 2) == 0)
                SkipPast("\n");
            else if (string.CompareOrdinal(text, _position, "/*", 0, 2) == 0)
                SkipPast("*/");
            else
                return;
        }
    }

    private void SkipPast(string end)
    {
        var found = text.IndexOf(end, _position + 2, StringComparison.Ordinal);
        _position = found < 0 ? text.Length : found + end.Length;
    }
}
