namespace LuaInterface;

/// <summary>An open package of scripts. "require" searches every package, so <see cref="Has"/> must be fast.</summary>
public interface ILuaPackage
{
    bool Has(string file);

    byte[]? Read(string file);
}
