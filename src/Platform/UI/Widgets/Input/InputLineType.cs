namespace Platform;

public enum InputLineType
{
    SingleLine,

    /// <summary>Long text wraps; Return ends the editing.</summary>
    MultiLineSubmit,

    /// <summary>Return starts a new line.</summary>
    MultiLineNewline,
}
