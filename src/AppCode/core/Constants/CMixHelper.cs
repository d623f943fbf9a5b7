namespace GameEngine.Utils;

public static class CMixHelper
{
    /// <summary>The name of a class after obfuscation. This build isn't obfuscated.</summary>
    public static string GetMixedClassName(string className) => className;
}
