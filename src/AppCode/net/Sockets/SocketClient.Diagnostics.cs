using System.Net;
using System.Net.NetworkInformation;
using System.Net.Sockets;

namespace GameEngine.Net;

public sealed partial class SocketClient
{
    /// <summary>Logs the machine's gateways and IP addresses.</summary>
    public void CheckNetwork()
    {
        foreach (var network in NetworkInterface.GetAllNetworkInterfaces())
        {
            if (network.OperationalStatus == OperationalStatus.Up
                && network.GetIPProperties().GatewayAddresses is [var gateway, ..])
                GameConsole.Log($"ip proper {gateway.Address}");
        }

        _ = LogAddressesAsync();
    }

    private static async Task LogAddressesAsync()
    {
        try
        {
            foreach (var address in await Dns.GetHostAddressesAsync(Dns.GetHostName()))
                GameConsole.Log($"ip address {address}");
        }
        catch (SocketException exception)
        {
            GameConsole.Exception(exception);
        }
    }
}
