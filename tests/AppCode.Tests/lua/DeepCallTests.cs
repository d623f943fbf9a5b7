using LuaInterface;

namespace AppCode.Tests.lua;

public class DeepCallTests
{
    /// <summary>With less stack it ends the program.</summary>
    [Fact]
    public void FunctionThatCallsItselfThroughTheLibrary_IsAnError() => Assert.Equal(1, MainThread.Run(static () =>
    {
        using var game = new TestGame();
        using var state = new LuaState();
        return (bool)state.DoString("""
            local function again(text) return (text:gsub('.', again)) end
            local isDone, message = pcall(again, 'a')
            return not isDone and message:find 'stack overflow' ~= nil
            """)[0]! ? 1 : 0;
    }));
}
