namespace LuaInterface.Native;

/// <summary>Finds the openers of C modules in the library itself or on Lua's path for them.</summary>
internal static class CModules
{
    /// <param name="path">Patterns with "?" for the file, separated by ";".</param>
    /// <returns>The address of the opener; 0 when the module isn't installed.</returns>
    public static nint Find(string path, string module, string file)
    {
        var opener = "luaopen_" + module.Replace('.', '_');
        if (LuaLibrary.FindInLua(opener) is var own && own != 0)
            return own;

        foreach (var pattern in path.Split(';'))
        {
            // Modules come from the system, never from the folder in which the game happens to start.
            if (!Path.IsPathRooted(pattern))
                continue;

            var library = LuaLibrary.OpenModule(pattern.Replace("?", file.Replace('.', '/')));
            if (library != 0 && LuaLibrary.Find(library, opener) is var found && found != 0)
                return found;
        }

        return 0;
    }
}
