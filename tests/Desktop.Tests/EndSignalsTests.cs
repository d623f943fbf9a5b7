using System.Diagnostics;

namespace Desktop.Tests;

public class EndSignalsTests
{
    /// <summary>Otherwise the game would end without saving when the system shuts down.</summary>
    [Fact]
    public void TerminationSignal_IsReported_WithoutEndingProcess()
    {
        using var signals = new EndSignals();
        Assert.False(signals.HasCome);
        Process.Start("kill", [$"{Environment.ProcessId}"]).WaitForExit();
        Assert.True(SpinWait.SpinUntil(() => signals.HasCome, TimeSpan.FromSeconds(20)));
    }
}
