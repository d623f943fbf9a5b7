using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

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

    private void Find() => found((Try(AddressOfName) ?? Try(AddressOfInterface) ?? IPAddress.Loopback).ToString());

    private static IPAddress? Try(Func<IPAddress?> look)
    {
        try
        {
            return look();
        }
        catch (Exception exception)
        {
            GameConsole.Log(exception.ToString());
            return null;
        }
    }

    private static IPAddress? AddressOfName() => Dns.GetHostAddresses(Dns.GetHostName()).FirstOrDefault();

    /// <summary>Serves where nobody knows the machine's name.</summary>
    private static IPAddress? AddressOfInterface() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(static card => card.OperationalStatus == OperationalStatus.Up && card.NetworkInterfaceType != NetworkInterfaceType.Loopback)
        .SelectMany(static card => card.GetIPProperties().UnicastAddresses)
        .Select(static entry => entry.Address)
        .FirstOrDefault(static address => address.AddressFamily == AddressFamily.InterNetwork);
}
