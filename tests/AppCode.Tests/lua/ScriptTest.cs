using System.Text;
using LuaInterface;
using LuaInterface.Wrappers;

namespace AppCode.Tests.lua;

/// <summary>Base of tests that run scripts in an engine. The scripts can use the types in ScriptSamples.cs.</summary>
public abstract class ScriptTest : IDisposable
{
    static ScriptTest() => AppCodeTestsLuaTypes.AddAll();

    protected ScriptTest()
    {
        Game.Ended += static () =>
        {
            LuaScriptMgr.SafeDestroy();
            LuaLoader.Packages.Clear();
        };
        LuaLoader.Packages.Add(Package);
        LuaScriptMgr.Instance.Start(null);
    }

    protected TestGame Game { get; } = new();

    internal TextPackage Package { get; } = new();

    protected static object? Run(string text) => RunAll(text).FirstOrDefault();

    protected static object?[] RunAll(string text) => LuaScriptMgr.Instance.DoString(text);

    public virtual void Dispose()
    {
        Game.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>A script package in memory.</summary>
    internal sealed class TextPackage : Dictionary<string, string>, ILuaPackage
    {
        public bool Has(string file) => ContainsKey(file);

        public byte[]? Read(string file) => Encoding.UTF8.GetBytes(this[file]);
    }
}
