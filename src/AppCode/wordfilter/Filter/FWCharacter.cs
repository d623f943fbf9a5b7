namespace WordFilter;

/// <summary>A character of a text that is being masked.</summary>
internal struct FWCharacter
{
    /// <summary>The original character.</summary>
    public char character;

    /// <summary>Its normalized form; null if that is the character itself.</summary>
    public string? replace;

    /// <summary>Whether the character alone is a forbidden word. After the search, whether the character is masked.</summary>
    public bool isBlack;

    /// <summary>Whether the character alone is both forbidden and allowed.</summary>
    public bool isWhite;
}
