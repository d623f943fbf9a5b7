using LuaInterface;

namespace AppCode.Tests.sample;

public sealed class HotReloadTests : SampleTest
{
    [Fact]
    public void HotReload_UpdatesFunctions_ButKeepsState()
    {
        Game.Engine.Settings.Set("lua_console_sources", Game.Engine.Folders.Persistent);
        Package["Prices.lua"] = "return { apple = { coins = 2 }, pear = { coins = 3 } }";
        Package["Stall.lua"] = """
            local Stall = { size = 1, opened = {} }
            local sold = 0
            local function count() sold = sold + 1 end
            function Stall.Sell() count() return sold * Stall.size end
            return Stall
            """;
        Package["Gate.lua"] = """
            local guests, GUARDS = {}, { { name = 'Ada' } }
            Gate = {}
            function Gate.Enter(name) guests[#guests + 1], GUARDS[1].horse = name, setmetatable({ 'Star' }, {}) end
            function Gate.Tell() return #guests .. GUARDS[1].name .. GUARDS[1].horse[1] end
            local mood = 'calm'
            function Gate.Mood() return mood end
            function Gate.Listener() return function(new) mood = new end end
            """;
        Run("""
            Apple, Prices, Stall = require('Prices').apple, require 'Prices', require 'Own.Stall'
            require 'Gate'
            Held = Gate
            Stall.opened.today = true
            Stall.Sell()
            Gate.Enter 'Bo'
            Tell = Gate.Listener()
            """);

        Reload("Prices", "return { apple = { coins = 5 } }");
        Reload("Stall", Package["Stall.lua"].Replace("size = 1", "size = 10").Replace("sold + 1", "sold + 2"));
        Reload("Gate", Package["Gate.lua"].Replace("Ada", "Eve"));

        Assert.Equal([5d, null], RunAll("return Apple.coins, Prices.pear"));
        Assert.Equal([30d, true], RunAll("return Stall.Sell(), Stall.opened.today"));
        Assert.Equal(["1EveStar", true], RunAll("return Held.Tell(), Gate == Held"));
        Assert.Equal("merry", Run("Tell 'merry' return Gate.Mood()"));

        Assert.Throws<LuaException>(() => Reload("Gate", "Gate = {} error 'half way'"));
        Assert.Equal("1EveStar", Run("return Gate.Tell()"));
    }

    [Fact]
    public void HotReload_UpdatesMethodsOfExistingObjects()
    {
        Game.Engine.Settings.Set("lua_console_sources", Game.Engine.Folders.Persistent);
        Package["Units.lua"] = """
            local Unit = {}
            Unit.__index = Unit
            local Horse = setmetatable({}, Unit)
            Horse.__index = Horse
            function Unit:Speed() return self.pace end
            function Horse:Jump() return 'low' end
            return { NewHorse = function() return setmetatable({ pace = 3 }, Horse) end }
            """;
        Run("Star = require('Units').NewHorse()");

        Reload("Units", Package["Units.lua"].Replace("self.pace", "self.pace * 2").Replace("low", "high"));

        Assert.Equal([6d, "high"], RunAll("return Star:Speed(), Star:Jump()"));
        Assert.Equal([6d, "high"], RunAll("local new = require('Units').NewHorse() return new:Speed(), new:Jump()"));
    }

    [Fact]
    public void HotReload_KeepsSharedStateOfRunningCoroutines()
    {
        Game.Engine.Settings.Set("lua_console_sources", Game.Engine.Folders.Persistent);
        Package["Mill.lua"] = """
            local Mill = { turns = 0 }
            local isOpen = true
            function Mill.Start()
              Worker = coroutine.create(function()
                while isOpen do
                  Mill.turns = Mill.turns + 1
                  coroutine.yield()
                end
              end)
              coroutine.resume(Worker)
            end
            function Mill.Close() isOpen = false end
            return Mill
            """;
        Run("require('Mill').Start()");

        Reload("Mill", Package["Mill.lua"]);

        Assert.Equal(1d, Run("local mill = require 'Mill' mill.Close() coroutine.resume(Worker) return mill.turns"));
    }

    private void Reload(string name, string text)
    {
        File.WriteAllText(Path.Combine(Game.Engine.Folders.Persistent, name + ".lua"), text);
        Run($"require('libutil/LuaHotReload').hotReload '{name}'");
    }
}
