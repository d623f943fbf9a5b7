using System.Collections;
using System.Diagnostics;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Platform.Tests.Console;

public class CallStackTests
{
    [Theory]
    [InlineData(nameof(Method))]
    [InlineData(nameof(Iterator))]
    [InlineData(nameof(Async))]
    [InlineData(nameof(Lambda))]
    [InlineData(nameof(CapturingLambda))]
    [InlineData(nameof(AsyncLambda))]
    [InlineData(nameof(LocalFunction))]
    [InlineData(nameof(IteratorInLambda))]
    public void CallStack_ShowsMethodThatContainsTheCode(string method)
    {
        var call = GetType().GetMethod(method, BindingFlags.NonPublic | BindingFlags.Static)!.CreateDelegate<Func<int, object>>();

        var exception = Assert.Throws<InvalidOperationException>(() => Run(call(1)));

        Assert.Equal($"CallStackTests.{method}()", exception.Message);
        Assert.StartsWith($"   at Platform.Tests.Console.CallStackTests.{method}(", CallStack.FormatStackTrace(exception).Split('\n')[1]);
        Assert.DoesNotContain("MoveNext", CallStack.FormatStackTrace(exception));
    }

    private static void Run(object result)
    {
        if (result is Task task)
            task.GetAwaiter().GetResult();
        else
            ((IEnumerable)result).GetEnumerator().MoveNext();
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static int[] Fail(int number = 0) => throw new InvalidOperationException(CallStack.Format(new StackFrame(1)));

    private static object Method(int number) => Fail(number);

    private static IEnumerable<int> Iterator(int number)
    {
        yield return Fail(number)[0];
    }

    private static async Task Async(int number)
    {
        await Task.Yield();
        Fail(number);
    }

    private static object Lambda(int number) => ((Func<int[]>)(static () => Fail()))();

    private static object CapturingLambda(int number) => ((Func<int[]>)(() => Fail(number)))();

    private static object AsyncLambda(int number) => ((Func<Task>)(async () =>
    {
        await Task.Yield();
        Fail(number);
    }))();

    private static object LocalFunction(int number)
    {
        return Call();

        int[] Call() => Fail(number);
    }

    private static object IteratorInLambda(int number)
    {
        return ((Func<IEnumerable<int>>)(() => Iterate()))();

        IEnumerable<int> Iterate()
        {
            yield return Fail(number)[0];
        }
    }
}
