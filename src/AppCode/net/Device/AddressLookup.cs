using System.Net;

namespace GameEngine.Dev;

/// <summary>Finds this machine's own address beside the game, since the system may take seconds to answer.</summary>
/// <param name="found">Receives the address on a worker.</param>
internal sealed class AddressLookup(Action<string> found)
{
    /// <summary>Milliseconds in which the system usually answers, so that the caller has the address at once.</summary>
    private const int Patience = 20;

    private Task _running = Task.CompletedTask;

    /// <summary>Looks the address up, unless that is being done already.</summary>
    public void Start()
    {
        if (!_running.IsCompleted)
            return;

        _running = Task.Run(Find);
        _running.Wait(Patience);
    }

    private void Find()
    {
        try
        {
            if (Dns.GetHostAddresses(Dns.GetHostName()) is [var first, ..])
                found(first.ToString());
        }
        catch (Exception exception)
        {
            GameConsole.Log(exception.ToString());
        }
    }
}
