namespace LuaInterface.Native;

/// <summary>Finds the entry points of C modules: in the Lua library itself, in the program's own folder or along package.cpath.</summary>
internal static class CModuleFinder
{
    /// <param name="programFolder">The folder whose subfolder "lua/5.1" contains the modules of a release.</param>
    /// <param name="searchPath">Patterns separated by ";", in which "?" stands for the module.</param>
    /// <returns>The address of the luaopen function; 0 if the module isn't installed.</returns>
    public static nint FindOpenFunction(string programFolder, string searchPath, string moduleName, string fileName)
    {
        var opener = "luaopen_" + moduleName.Replace('.', '_');
        if (LuaLibrary.FindLuaSymbol(opener) is var own && own != 0)
            return own;

        var file = fileName.Replace('.', '/');
        var systemPaths = searchPath.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(pattern => pattern.Replace("?", file));
        foreach (var path in systemPaths.Prepend(Path.Combine(programFolder, "lua/5.1", file + ".so")))
        {
            var library = LuaLibrary.LoadModuleLibrary(path);
            if (library != 0 && LuaLibrary.FindSymbol(library, opener) is var found && found != 0)
                return found;
        }

        return 0;
    }
}
