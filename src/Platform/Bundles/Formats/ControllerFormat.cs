using System.Text.Json;

namespace Platform;

/// <summary>
/// Animation states. Each plays the clip of the same name, or the one in "clip", and starts when an int is set to a certain value:
/// <code>
/// { "clips": [ "boss.glb/stand", "boss.glb/run", "boss.glb/attack" ],
///   "ints": { "trigger": -1 }, "floats": { "speed": 0 },
///   "states": { "stand": { "blend": "run", "weight": "speed", "trigger": 1 }, "attack": { "trigger": 2, "next": "stand" } } }
/// </code>
/// "blend" is a clip to blend in, and "weight" the float with its weight, from 0 to 1. "next" is the state that follows at the end of the
/// clip, unless the int still has the value that started this state. "fade" is the duration of the transition into this state, in seconds.
/// </summary>
internal static class ControllerFormat
{
    private const float DefaultFadeTime = 0.15f;

    public static DecodedAsset Decode(AssetSource source)
    {
        var json = source.Json;
        return new DecodedAsset(assets => Build(json, assets), json);
    }

    private static AnimatorController Build(JsonElement json, IAssetFinder assets)
    {
        var clips = json.GetProperty("clips").EnumerateArray().Select(name =>
            assets.Find(name.GetString()!, typeof(AnimationClip)) is AnimationClip clip
                ? clip
                : throw new ContentException("clips", $"there is no clip {name}")).ToArray();
        var ints = GetProperties(json, "ints").Select(static value => (value.Name, value.Value.GetInt32())).ToArray();
        var floats = GetProperties(json, "floats").Select(static value => (value.Name, value.Value.GetSingle())).ToArray();
        var names = GetProperties(json, "states").Select(static state => state.Name).ToArray();
        var states = GetProperties(json, "states").Select(ReadState).ToArray();
        return states.Length > 0
            ? new AnimatorController(clips, states, ints, floats)
            : throw new ContentException("states", "there must be at least one");

        ControllerState ReadState(JsonProperty state)
        {
            var clip = ClipOf(state.Name);
            var (blendClip, weightIndex, triggerIndex, triggerValue, next, fade) = (-1, -1, -1, 0, -1, DefaultFadeTime);
            foreach (var setting in state.Value.EnumerateObject())
            {
                switch (setting.Name)
                {
                    case "clip":
                        clip = ClipOf(setting.Value.GetString()!);
                        break;
                    case "blend":
                        blendClip = ClipOf(setting.Value.GetString()!);
                        break;
                    case "weight":
                        weightIndex = Array.FindIndex(floats, value => value.Name == setting.Value.GetString());
                        break;
                    case "next":
                        next = Array.IndexOf(names, setting.Value.GetString());
                        if (next < 0)
                            throw new ContentException(state.Name, $"there is no state {setting.Value}");
                        break;
                    case "fade":
                        fade = setting.Value.GetSingle();
                        break;
                    default:
                        triggerIndex = Array.FindIndex(ints, value => value.Name == setting.Name);
                        triggerValue = setting.Value.GetInt32();
                        if (triggerIndex < 0)
                            throw new ContentException(
                                state.Name, $"there is no setting {setting.Name}; "
                                    + "a state can have clip, blend, weight, next, fade and one of the ints");
                        break;
                }
            }

            if (clip < 0)
                throw new ContentException(state.Name, "there is no such clip");
            if (blendClip >= 0 != weightIndex >= 0)
                throw new ContentException(state.Name, "\"blend\" needs a clip, and \"weight\" one of the floats");
            return new ControllerState(state.Name, clip, blendClip, weightIndex, triggerIndex, triggerValue, next, fade);
        }

        int ClipOf(string name) => Array.FindIndex(clips, clip => clip.Name == name);
    }

    private static IEnumerable<JsonProperty> GetProperties(JsonElement json, string name) =>
        json.TryGetProperty(name, out var found) ? found.EnumerateObject() : [];
}
