using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace GameEngine.Dev;

/// <summary>Finds the machine's IP address on a worker thread, since the lookup can take seconds.</summary>
/// <param name="onFound">Called with the address on the worker thread.</param>
internal sealed class LocalAddressLookup(Action<string> onFound)
{
    /// <summary>Milliseconds that <see cref="Start"/> waits for the result. Usually this is enough.</summary>
    private const int MaxWaitMilliseconds = 20;

    private Task _lookupTask = Task.CompletedTask;

    /// <summary>Starts a lookup unless one is running, and waits briefly for the result.</summary>
    public void Start()
    {
        if (!_lookupTask.IsCompleted)
            return;

        _lookupTask = Task.Run(ReportAddress);
        _lookupTask.Wait(MaxWaitMilliseconds);
    }

    private void ReportAddress() => onFound((FindOrNull(FindByHostName) ?? FindOrNull(FindByInterface) ?? IPAddress.Loopback).ToString());

    private static IPAddress? FindOrNull(Func<IPAddress?> lookup)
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
