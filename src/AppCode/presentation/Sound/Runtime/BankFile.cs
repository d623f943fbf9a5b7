using System.Text.Json;
using System.Text.Json.Serialization;

namespace GameEngine.SoundNS;

/// <summary>The text file of a sound bank. Lists the bank's events, and the buses that each VCA controls.</summary>
internal sealed record BankFile
{
    private static readonly JsonSerializerOptions s_jsonOptions = new(JsonSerializerDefaults.Web)
    {
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
    };

    public Dictionary<string, string[]> Vcas { get; init; } = [];

    public SoundEventInfo[] Events { get; init; } = [];

    /// <exception cref="JsonException">The file isn't a valid bank.</exception>
    public static BankFile Parse(byte[] bytes)
    {
        var file = ContentJson.Deserialize<BankFile>(bytes, s_jsonOptions);
        RequirePrefix(SoundRuntime.VcaPrefix, file.Vcas.Keys);
        RequirePrefix(SoundRuntime.BusPrefix, file.Vcas.Values.SelectMany(static buses => buses));
        RequirePrefix(SoundRuntime.BusPrefix, file.Events.Select(static info => info.Bus));
        return file;
    }

    private static void RequirePrefix(string prefix, IEnumerable<string> paths)
    {
        foreach (var path in paths)
        {
            if (!path.StartsWith(prefix, StringComparison.Ordinal))
                throw new JsonException($"\"{path}\" must start with {prefix}");
        }
    }
}

/// <summary>Settings of a sound event.</summary>
internal sealed record SoundEventInfo
{
    /// <summary>Such as "event:/UI/Click".</summary>
    public required string Path { get; init; }

    public string Bus { get; init; } = "bus:/";

    /// <summary>Whether each start plays an additional sound instead of restarting the event.</summary>
    public bool IsOneshot { get; init; }

    public bool Loops { get; init; }

    public float FadeIn { get; init; }

    public float FadeOut { get; init; }

    /// <summary>Maximum distance at which the event has its full volume, in world units.</summary>
    public float MinDistance { get; init; }

    /// <summary>Minimum distance at which the event is inaudible, in world units. If 0, the event is audible everywhere.</summary>
    public float MaxDistance { get; init; }

    /// <summary>Duration of the transition when a parameter changes, in seconds.</summary>
    public float ParameterFade { get; init; }

    /// <summary>All layers play at the same time.</summary>
    public required SoundEventLayer[] Layers { get; init; }
}

internal sealed record SoundEventLayer
{
    /// <summary>Sound files in the bank. Each start plays a random one.</summary>
    public required string[] Sounds { get; init; }

    public float Volume { get; init; } = 1;

    /// <summary>Maximum random deviation from the normal pitch, which is 1. Makes simultaneous sounds differ.</summary>
    public float PitchSpread { get; init; }

    /// <summary>Name of the parameter whose value, from 0 to 1, controls the layer's volume. If null, the volume is constant.</summary>
    public string? Parameter { get; init; }
}
