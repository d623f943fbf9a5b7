using System.Net;
using Plugins.Common;

namespace ContentBuilder;

/// <summary>The list of servers from which players download new content.</summary>
internal static class UpdateServers
{
    public const string FileName = "UrlList_Android.txt";

    /// <summary>
    /// Reads the list. Servers must use HTTPS, except on a local network: players run the downloaded scripts, which could otherwise be
    /// replaced during the transfer.
    /// </summary>
    /// <exception cref="BuildException">A server on the internet doesn't use HTTPS.</exception>
    public static byte[] Read(string path)
    {
        var content = File.ReadAllBytes(path);
        var list = UrlList.Parse(content);
        Check("configFileUrl", list.configFileUrl);
        Check("updateUrl", list.updateUrl);
        Check("updatePacakgeUrl", list.updatePacakgeUrl);
        return content;

        void Check(string name, string address)
        {
            // If downloads fail, the game uses the backup domain, so check that, too.
            if (IsInsecure(address) || IsInsecure(list.GetBackupCDNUrl(address)))
                throw new BuildException(path, $"{name} must use https, since players run the scripts that this server sends");
        }
    }

    private static bool IsInsecure(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var server) && server.Scheme == Uri.UriSchemeHttp && !IsLocal(server);

    private static bool IsLocal(Uri server) => server.IsLoopback || (IPAddress.TryParse(server.DnsSafeHost, out var address)
        && (address.IsIPv6UniqueLocal || address.IsIPv6LinkLocal
            || address.GetAddressBytes() is [10, ..] or [172, >= 16 and < 32, _, _] or [192, 168, _, _] or [169, 254, _, _]));
}
