using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Hears when the terminal or the system wants the game to end, so that it can save first.</summary>
internal sealed class EndSignals : IDisposable
{
    private readonly PosixSignalRegistration[] _registrations;
    private volatile bool _hasCome;

    public EndSignals() => _registrations =
        Array.ConvertAll([PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP], signal => PosixSignalRegistration.Create(signal, Take));

    /// <summary>Whether one of the signals has come.</summary>
    public bool HasCome => _hasCome;

    public void Dispose() => Array.ForEach(_registrations, static registration => registration.Dispose());

    private void Take(PosixSignalContext context)
    {
        // Who presses Ctrl+C again doesn't want to wait. The system may send two other signals at once.
        context.Cancel = !_hasCome || context.Signal != PosixSignal.SIGINT;
        _hasCome = true;
    }
}
