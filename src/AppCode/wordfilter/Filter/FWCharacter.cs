namespace WordFilter;

/// <summary>A character of the text that is being masked.</summary>
internal struct FWCharacter
{
    /// <summary>The original character.</summary>
    public char character;

    /// <summary>The normalized form; null if the character stays the same.</summary>
    public string? replace;

    /// <summary>Whether the character alone is a forbidden word. After the search, whether the character is masked.</summary>
    public bool isBlack;

    /// <summary>Whether the character alone is both forbidden and allowed.</summary>
    public bool isWhite;
}
