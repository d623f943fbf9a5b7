namespace WordFilter;

/// <summary>One character of a text that is being masked.</summary>
internal struct FWCharacter
{
    /// <summary>The character as typed.</summary>
    public char character;

    /// <summary>Its normal form; none when it stands for itself.</summary>
    public string? replace;

    /// <summary>Whether it is a forbidden word by itself; in the end, whether it is masked.</summary>
    public bool isBlack;

    /// <summary>Whether it is a forbidden word by itself and allowed as well.</summary>
    public bool isWhite;
}
