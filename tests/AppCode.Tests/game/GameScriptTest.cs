using System.Text.RegularExpressions;
using AppCode.Tests.lua;

namespace AppCode.Tests.game;

/// <summary>Base of tests that run the game's scripts.</summary>
public abstract class GameScriptTest : ScriptTest
{
    protected GameScriptTest()
    {
        foreach (var file in Directory.GetFiles(Repository.Find("game/Lua"), "*.lua", SearchOption.AllDirectories))
            Package[Path.GetFileName(file)] = File.ReadAllText(file);

        // The tests need the game's own map, even if a designer has selected another one.
        Package["MapCities.lua"] = Regex.Replace(Package["MapCities.lua"], @"MAP = \d+, HOME = \d+", "MAP = 0, HOME = 31");

        // The scripts choose a language, which is global.
        Game.Ended += static () => LanguageDefine.instance.language = LanguageDefine.LanguageType.CHN;
    }
}
