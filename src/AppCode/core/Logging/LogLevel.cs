namespace Plugins.Base;

/// <summary>One bit for each level, so that a mask can hold any set of them.</summary>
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
