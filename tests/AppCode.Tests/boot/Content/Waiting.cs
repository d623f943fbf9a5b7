using System.Diagnostics;

namespace AppCode.Tests.boot.Content;

internal static class Waiting
{
    /// <summary>How much faster the game's time is: waits are short, and servers that answer in real time are not too slow.</summary>
    private const int Speed = 10;

    /// <summary>Runs frames until something is true.</summary>
    public static void WaitFor(this TestGame game, Func<bool> condition)
    {
        var start = Stopwatch.GetTimestamp();
        var passed = 0.0;
        while (!condition())
        {
            var now = Stopwatch.GetElapsedTime(start).TotalSeconds;
            Assert.True(now < 20, "It did not come true. " + string.Join('\n', game.Messages.TakeLast(5)));
            game.Time.Move((now - passed) * Speed);
            passed = now;
            game.Engine.RunFrame();
            Thread.Yield();
        }
    }
}
