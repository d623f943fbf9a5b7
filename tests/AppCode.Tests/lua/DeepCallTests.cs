using LuaInterface;

namespace AppCode.Tests.lua;

public class DeepCallTests
{
    /// <summary>With a smaller stack, the process would crash.</summary>
    [Fact]
    public void RecursionThroughStandardLibrary_IsAnError()
    {
        object? isReported = null;
        Exception? exception = null;
        var thread = new Thread(() => exception = Record.Exception(Call), MainThread.StackSize);
        thread.Start();
        thread.Join();
        Assert.Null(exception);
        Assert.Equal(true, isReported);

        void Call()
        {
            using var game = new TestGame();
            using var state = new LuaState();
            isReported = state.DoString("""
                local function again(text) return (text:gsub('.', again)) end
                local isOk, message = pcall(again, 'a')
                return not isOk and message:find 'stack overflow' ~= nil
                """)[0];
        }
    }
}
