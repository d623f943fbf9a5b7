/*
 * Walks once through a schema's text and hands out its tokens one at a time. Take moves the place
 * forward past blanks, comments and one token; Next calls it and puts the place back, and TryTake
 * builds on that to take a token only if it matches. Expect and TakeNumber demand a certain kind
 * of token and otherwise throw the SchemaException that Wrong creates.
 */
namespace LuaInterface.ProtocolBuffers;

/// <summary>Cuts a schema's text into words, texts in quotes and single signs.</summary>
internal sealed class SchemaTokens(string text)
{
    /// <summary>
    /// Index of the first character not taken yet. Next relies on it being the only state, since it
    /// restores nothing else.
    /// </summary>
    private int _place;

    /// <summary>The next token without taking it; empty at the end.</summary>
    public string Next
    {
        get
        {
            var place = _place;
            var token = Take();
            _place = place;
            return token;
        }
    }

    /// <summary>Takes the next token; empty at the end. A text keeps its first quote.</summary>
    public string Take()
    {
        SkipSpace();
        if (_place >= text.Length)
            return "";

        var start = _place;
        // The kept quote tells a text from a sign: the literal "}" comes back with its quote and
        // so never matches a closing brace.
        if (text[start] is '"' or '\'')
            return TakeText();
        while (_place < text.Length && IsWordPart(text[_place]))
            _place++;
        // A sign that can't be part of a word is taken alone, so "= -5" gives three tokens.
        if (_place == start)
            _place++;
        return text[start.._place];
    }

    public bool TryTake(string token)
    {
        // A token that doesn't match stays in place for the next call.
        if (Next != token)
            return false;

        Take();
        return true;
    }

    public void Expect(string token)
    {
        var found = Take();
        if (found != token)
            throw Wrong($"'{token}' expected, got '{found}'");
    }

    public int TakeNumber()
    {
        // Takes the sign first, because TryParse gets only the digits: -5 is parsed as 5 and then
        // negated.
        var isNegative = TryTake("-");
        var token = Take();
        if (!TryParse(token, out var number))
            throw Wrong($"a number expected, got '{token}'");
        return isNegative ? -number : number;
    }

    /// <summary>
    /// Counts the line breaks up to the place, so text on the first line gives 1. The place may lie
    /// behind the end after a trailing backslash, which would make the span throw without the
    /// limit.
    /// </summary>
    public SchemaException Wrong(string message) =>
        new($"line {text.AsSpan(0, Math.Min(_place, text.Length)).Count('\n') + 1}: {message}");

    private static bool IsWordPart(char c) => char.IsAsciiLetterOrDigit(c) || c is '_' or '.';

    /// <summary>
    /// Hexadecimal digits are parsed without their prefix, so 0x10 gives 16. An empty token at the
    /// end of the text fails to parse.
    /// </summary>
    private static bool TryParse(string token, out int number) => token.StartsWith("0x", StringComparison.OrdinalIgnoreCase)
        ? int.TryParse(token.AsSpan(2), System.Globalization.NumberStyles.HexNumber, null, out number)
        : int.TryParse(token, out number);

    private string TakeText()
    {
        var start = _place++;
        // Steps over an escaped character together with its backslash, so only an unescaped quote
        // of the opening kind ends the text.
        while (_place < text.Length && text[_place] != text[start])
            _place += text[_place] == '\\' ? 2 : 1;
        if (_place >= text.Length)
            throw Wrong("a text has no end");
        // For 'ab' starting at 0, the place is 3 here: the result is 'ab without the last quote,
        // and the place becomes 4.
        return text[start.._place++];
    }

    private void SkipSpace()
    {
        while (_place < text.Length)
        {
            if (char.IsWhiteSpace(text[_place]))
                _place++;
            else if (string.CompareOrdinal(text, _place, "//", 0, 2) == 0)
                SkipTo("\n");
            else if (string.CompareOrdinal(text, _place, "/*", 0, 2) == 0)
                SkipTo("*/");
            else
                return;
        }
    }

    private void SkipTo(string end)
    {
        var found = text.IndexOf(end, _place + 2, StringComparison.Ordinal);
        _place = found < 0 ? text.Length : found + end.Length;
    }
}
