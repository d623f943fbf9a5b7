using LuaInterface;

namespace AppCode.Tests.game;

public sealed class HotReloadTests : GameScriptTest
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

    [Theory]
    [InlineData(
        "Closures of a factory keep their own variables",
        "local M = {} function M.New(n) return function() n = n + 1 return n end end M.a, M.b = M.New(10), M.New(20) return M",
        "A, Mine = Module.a, Module.New(0) A() Mine()",
        "M.a, M.b = M.New(10), M.New(20)", "M.a, M.b = M.New(50), M.New(0)",
        "return A() .. ' ' .. Mine() .. ' ' .. Module.a() .. ' ' .. Module.b()", "12 2 51 1")]
    [InlineData(
        "Listeners with a variable of the same name don't reset the module's state",
        "local M = {} local rows = {} function M.Add() rows[#rows + 1] = 1 return #rows end function M.Watch(rows) return function() return rows end end return M",
        "Listener = Module.Watch(5) Module.Add()",
        "return #rows", "return #rows + 10",
        "return Module.Add()", 12d)]
    [InlineData(
        "Compiled functions use the new locals",
        "local M = {} local speed = 0 local function add(n) return n + 1 end function M.Step() return add(speed) end return M",
        "Step = Module.Step function Repeat() local sum = 0 for _ = 1, 1000 do sum = sum + Step() end return sum end for _ = 1, 50 do Repeat() end",
        "n + 1 end", "n + 2 end function M.Set(value) speed = value end",
        "for _ = 1, 50 do Repeat() end for n = 1, 500 do Module.Set(n) end return Repeat()", 502000d)]
    [InlineData(
        "Other modules use the old table with the new functions",
        "local M = {} function M.Name() return 'old' end Registry = Registry or {} Registry.module = M return M",
        "",
        "'old'", "'new'",
        "return Registry.module.Name() .. tostring(Registry.module == Module)", "newtrue")]
    [InlineData(
        "Placeholders of another type replace the old value",
        "local M = {} local count, names = false function M.Add() return count, names end return M",
        "",
        "false", "0, {}",
        "local count, names = Module.Add() return count + #names", 0d)]
    [InlineData(
        "Globals can refer to another table",
        "First, Second = First or { 1 }, Second or { 2 } Current = First return {}",
        "",
        "Current = First", "Current = Second",
        "return Current[1]", 2d)]
    [InlineData(
        "Protected metatables are no obstacle",
        "return setmetatable({}, { __metatable = false, __index = function() return 1 end })",
        "",
        "return 1", "return 2",
        "return Module.anything", 2d)]
    public void HotReload_Twice_UpdatesModuleInUse(
        string rule, string module, string use, string oldPart, string newPart, string check, object expected)
    {
        Game.Engine.Settings.Set("lua_console_sources", Game.Engine.Folders.Persistent);
        Package["Module.lua"] = module;
        Run($"Module = require 'Module' {use}");

        for (var i = 0; i < 2; i++)
            Reload("Module", module.Replace(oldPart, newPart));

        Assert.True(expected.Equals(Run(check)), rule);
    }

    [Fact]
    public void HotReload_OfFailingScript_ChangesNothing()
    {
        Game.Engine.Settings.Set("lua_console_sources", Game.Engine.Folders.Persistent);
        Package["Bell.lua"] = "Bell = { sound = 'ding' } function Ring() return Bell.sound end";
        Package["Rope.lua"] = "Rope = { length = 3 }";
        Run("require 'Bell'");

        var exception = Assert.Throws<LuaException>(() => Reload("Bell", "require 'Rope' Bell = {} function Ring() end error 'no rope'"));
        Assert.Contains("Bell:1: in main chunk", exception.Message);
        Assert.Equal(["ding", null], RunAll("return Ring(), Rope"));

        Reload("Bell", "require 'Rope' function Ring() return Rope.length end");
        Assert.Equal(3d, Run("return Ring()"));
    }

    private void Reload(string name, string text)
    {
        File.WriteAllText(Path.Combine(Game.Engine.Folders.Persistent, name + ".lua"), text);
        Run($"require('libutil/LuaHotReload').hotReload '{name}'");
    }
}
