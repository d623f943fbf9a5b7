using System.Diagnostics;

namespace Desktop.Tests;

public class ShutdownSignalsTests
{
    /// <summary>Otherwise the game would end without saving when the system shuts down.</summary>
    [Fact]
    public void TerminationSignal_IsReported_WithoutEndingProcess()
    {
        using var signals = new ShutdownSignals();
        Assert.False(signals.IsReceived);
        Process.Start("sh", ["-c", $"kill {Environment.ProcessId}"]).WaitForExit();
        Assert.True(SpinWait.SpinUntil(() => signals.IsReceived, TimeSpan.FromSeconds(20)));
    }
}
