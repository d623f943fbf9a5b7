namespace Plugins.Base;

/// <summary>Flags, so that a mask can contain any combination.</summary>
public enum LogLevel
{
    NONE = 0,
    DEBUG = 1,
    INFO = 2,
    WARNING = 4,
    ERROR = 8,
    EXCEPT = 16,
    CRITICAL = 32,
}
