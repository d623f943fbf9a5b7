using AppCode.Tests.lua;

namespace AppCode.Tests.sample;

/// <summary>Base of tests that run the sample game's own scripts.</summary>
public abstract class SampleTest : ScriptTest
{
    protected SampleTest()
    {
        foreach (var file in Directory.GetFiles(Repository.Find("game/Lua"), "*.lua", SearchOption.AllDirectories))
            Package[Path.GetFileName(file)] = File.ReadAllText(file);
    }
}
