namespace GameEngine.Utils;

public static class CMixHelper
{
    /// <summary>The name that a class has at run time; this build renames none.</summary>
    public static string GetMixedClassName(string className) => className;
}
