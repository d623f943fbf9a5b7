using System.Net;
using System.Text.Json;

namespace ContentBuilder;

/// <summary>The list of servers from which players download new content.</summary>
internal static class UpdateServers
{
    public const string FileName = "UrlList_Android.txt";

    private static readonly string[] s_addressProperties = ["configFileUrl", "updateUrl", "updatePacakgeUrl"];

    /// <summary>
    /// Reads the list. Servers must use HTTPS, except on a local network: players run the downloaded scripts, which could otherwise be
    /// replaced during the transfer.
    /// </summary>
    /// <exception cref="BuildException">A server on the internet doesn't use HTTPS.</exception>
    public static byte[] Read(string path)
    {
        var content = File.ReadAllBytes(path);
        using var list = JsonDocument.Parse(File.ReadAllText(path));
        var domains = GetText("useBackup").Split('|');
        foreach (var name in s_addressProperties)
        {
            // If downloads fail, the game replaces the main domain by the backup domain.
            var address = GetText(name);
            if (IsUnsafe(address) || (domains is [not "", var backup] && IsUnsafe(address.Replace(domains[0], backup))))
                throw new BuildException(path, $"{name} must use https, since players run the scripts that this server sends");
        }

        return content;

        string GetText(string name) => list.RootElement.TryGetProperty(name, out var value) ? value.ToString() : "";
    }

    private static bool IsUnsafe(string address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var server) && server.Scheme == Uri.UriSchemeHttp && !IsLocal(server);

    private static bool IsLocal(Uri server) => server.IsLoopback || (IPAddress.TryParse(server.DnsSafeHost, out var address)
        && (address.IsIPv6UniqueLocal || address.IsIPv6LinkLocal
            || address.GetAddressBytes() is [10, ..] or [172, >= 16 and < 32, _, _] or [192, 168, _, _] or [169, 254, _, _]));
}
