using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace GameEngine.Dev;

/// <summary>Finds the machine's IP address on a worker thread, since the lookup can take seconds.</summary>
/// <param name="found">Called with the address on the worker thread.</param>
internal sealed class AddressLookup(Action<string> found)
{
    /// <summary>Milliseconds that <see cref="Start"/> waits for the result. Usually this is enough.</summary>
    private const int TimeoutMilliseconds = 20;

    private Task _lookup = Task.CompletedTask;

    /// <summary>Starts a lookup unless one is running.</summary>
    public void Start()
    {
        if (!_lookup.IsCompleted)
            return;

        _lookup = Task.Run(Find);
        _lookup.Wait(TimeoutMilliseconds);
    }

    private void Find() => found((TryFind(FindByHostName) ?? TryFind(FindByInterface) ?? IPAddress.Loopback).ToString());

    private static IPAddress? TryFind(Func<IPAddress?> lookup)
    {
        try
        {
            return lookup();
        }
        catch (Exception exception)
        {
            GameConsole.Log(exception.ToString());
            return null;
        }
    }

    private static IPAddress? FindByHostName() => Dns.GetHostAddresses(Dns.GetHostName()).FirstOrDefault();

    /// <summary>Fallback for machines whose host name doesn't resolve.</summary>
    private static IPAddress? FindByInterface() => NetworkInterface.GetAllNetworkInterfaces()
        .Where(static adapter =>
            adapter.OperationalStatus == OperationalStatus.Up && adapter.NetworkInterfaceType != NetworkInterfaceType.Loopback)
        .SelectMany(static adapter => adapter.GetIPProperties().UnicastAddresses)
        .Select(static entry => entry.Address)
        .FirstOrDefault(static address => address.AddressFamily == AddressFamily.InterNetwork);
}
