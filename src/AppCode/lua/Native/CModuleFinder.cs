namespace LuaInterface.Native;

/// <summary>Finds the entry points of C modules, either in the Lua library itself or along package.cpath.</summary>
internal static class CModuleFinder
{
    /// <param name="searchPath">Patterns separated by ";", in which "?" stands for the module.</param>
    /// <returns>The address of the luaopen function; 0 if the module isn't installed.</returns>
    public static nint FindOpenFunction(string searchPath, string moduleName, string fileName)
    {
        var opener = "luaopen_" + moduleName.Replace('.', '_');
        if (LuaLibrary.FindLuaSymbol(opener) is var own && own != 0)
            return own;

        foreach (var pattern in searchPath.Split(';'))
        {
            // Ignore relative patterns so that no module is loaded from the working directory.
            if (!Path.IsPathRooted(pattern))
                continue;

            var library = LuaLibrary.LoadModuleLibrary(pattern.Replace("?", fileName.Replace('.', '/')));
            if (library != 0 && LuaLibrary.FindSymbol(library, opener) is var found && found != 0)
                return found;
        }

        return 0;
    }
}
