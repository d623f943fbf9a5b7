using System.Text.Json;
using System.Text.Json.Serialization;

namespace GameEngine.SoundNS;

/// <summary>The text of a bank: its events, and which buses its VCAs turn.</summary>
internal sealed record BankFile
{
    private static readonly JsonSerializerOptions s_options = new(JsonSerializerDefaults.Web)
    {
        ReadCommentHandling = JsonCommentHandling.Skip,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        RespectNullableAnnotations = true,
    };

    public Dictionary<string, string[]> Vcas { get; init; } = [];

    public EventInfo[] Events { get; init; } = [];

    /// <exception cref="JsonException">The text is no bank.</exception>
    public static BankFile Read(string text) => JsonSerializer.Deserialize<BankFile>(text, s_options) ?? throw new JsonException("There is no bank in it.");
}

/// <summary>How an event sounds.</summary>
internal sealed record EventInfo
{
    /// <summary>Such as "event:/UI/Click".</summary>
    public required string Path { get; init; }

    public string Bus { get; init; } = "bus:/";

    /// <summary>Whether each start is a sound of its own; others begin anew.</summary>
    public bool IsOneshot { get; init; }

    public bool Loops { get; init; }

    public float FadeIn { get; init; }

    public float FadeOut { get; init; }

    /// <summary>Up to here it is heard in full, in the world.</summary>
    public float Near { get; init; }

    /// <summary>From here on it is not heard; 0 is heard everywhere.</summary>
    public float Far { get; init; }

    /// <summary>Seconds in which a parameter's change is heard.</summary>
    public float Seek { get; init; }

    /// <summary>They play together.</summary>
    public required EventLayer[] Layers { get; init; }
}

internal sealed record EventLayer
{
    /// <summary>Files of the bank, of which each start takes one.</summary>
    public required string[] Sounds { get; init; }

    public float Volume { get; init; } = 1;

    /// <summary>By how much a start may be higher or lower, so that many sound like a crowd.</summary>
    public float PitchSpread { get; init; }

    /// <summary>The parameter, from 0 to 1, that is the layer's volume; none leaves it.</summary>
    public string? Parameter { get; init; }
}
