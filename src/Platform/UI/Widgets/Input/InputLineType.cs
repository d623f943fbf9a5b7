namespace Platform;

public enum InputLineType
{
    SingleLine,

    /// <summary>Long text wraps. Return ends editing.</summary>
    MultiLineSubmit,

    /// <summary>Return starts a new line.</summary>
    MultiLineNewline,
}
