namespace Platform;

public enum MessageKind
{
    Error,
    Assertion,
    Warning,
    Plain,
    Exception,
}
