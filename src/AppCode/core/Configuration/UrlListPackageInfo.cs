using System.Text.Json;

namespace Plugins.Common;

/// <summary>A package that some players can try before its release.</summary>
public sealed record UrlListPackageInfo
{
    /// <summary>Starts with the name of the operating system. More text may follow.</summary>
    public required string osType { get; init; }

    public required string gameId { get; init; }

    public required string platformTag { get; init; }

    public string? platformId { get; init; }

    public required string gameKey { get; init; }

    public required string version { get; init; }

    internal static UrlListPackageInfo FromJson(JsonElement json) => new()
    {
        osType = json.GetProperty("osType").ToString(),
        gameId = json.GetProperty("gameId").ToString(),
        platformTag = json.GetProperty("platformTag").ToString(),
        platformId = json.TryGetProperty("platformId", out var id) ? id.ToString() : null,
        gameKey = json.GetProperty("gameKey").ToString(),
        version = json.GetProperty("version").ToString(),
    };
}
