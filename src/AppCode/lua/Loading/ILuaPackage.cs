namespace LuaInterface;

/// <summary>An open package of scripts. Each "require" asks every package in turn, so it must know its names by heart.</summary>
public interface ILuaPackage
{
    bool Has(string file);

    byte[]? Read(string file);
}
