using LuaInterface;

namespace AppCode.Tests.lua;

public class DeepCallTests
{
    /// <summary>With a smaller stack, the process would crash.</summary>
    [Fact]
    public void FunctionThatCallsItselfThroughTheLibrary_IsAnError()
    {
        object? isTold = null;
        Exception? problem = null;
        var thread = new Thread(() => problem = Record.Exception(Call), MainThread.StackSize);
        thread.Start();
        thread.Join();
        Assert.Null(problem);
        Assert.Equal(true, isTold);

        void Call()
        {
            using var game = new TestGame();
            using var state = new LuaState();
            isTold = state.DoString("""
                local function again(text) return (text:gsub('.', again)) end
                local isDone, message = pcall(again, 'a')
                return not isDone and message:find 'stack overflow' ~= nil
                """)[0];
        }
    }
}
