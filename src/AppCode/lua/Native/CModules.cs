namespace LuaInterface.Native;

/// <summary>Finds the entry points of C modules, either in the Lua library itself or along package.cpath.</summary>
internal static class CModules
{
    /// <param name="path">Patterns separated by ";", in which "?" stands for the module.</param>
    /// <returns>The address of the luaopen function; 0 if the module isn't installed.</returns>
    public static nint Find(string path, string module, string file)
    {
        var opener = "luaopen_" + module.Replace('.', '_');
        if (LuaLibrary.FindLuaSymbol(opener) is var own && own != 0)
            return own;

        foreach (var pattern in path.Split(';'))
        {
            // Ignore relative patterns so that no module is loaded from the working directory.
            if (!Path.IsPathRooted(pattern))
                continue;

            var library = LuaLibrary.OpenModule(pattern.Replace("?", file.Replace('.', '/')));
            if (library != 0 && LuaLibrary.FindSymbol(library, opener) is var found && found != 0)
                return found;
        }

        return 0;
    }
}
