using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Catches the signals that end the game, such as Ctrl+C, so that it can save first.</summary>
internal sealed class EndSignals : IDisposable
{
    private readonly PosixSignalRegistration[] _registrations;
    private volatile bool _hasCome;

    public EndSignals() => _registrations =
        Array.ConvertAll([PosixSignal.SIGINT, PosixSignal.SIGTERM, PosixSignal.SIGHUP], signal => PosixSignalRegistration.Create(signal, Handle));

    /// <summary>Whether a signal was received.</summary>
    public bool HasCome => _hasCome;

    public void Dispose() => Array.ForEach(_registrations, static registration => registration.Dispose());

    private void Handle(PosixSignalContext context)
    {
        // A second Ctrl+C ends the game at once. Other signals don't, since the system may send two of them in a row.
        context.Cancel = !_hasCome || context.Signal != PosixSignal.SIGINT;
        _hasCome = true;
    }
}
