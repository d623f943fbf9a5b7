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
        var clips = json.ReadField<string[]>("clips").Select(name =>
            assets.Find(name, typeof(AnimationClip)) is AnimationClip clip
                ? clip
                : throw new ContentException("clips", $"there is no clip {name}")).ToArray();
        var ints = ReadOptional(json, "ints", static value => (value.Name, value.Value.Read<int>()));
        var floats = ReadOptional(json, "floats", static value => (value.Name, value.Value.Read<float>()));
        var names = ReadOptional(json, "states", static state => state.Name);
        var states = ReadOptional(json, "states", ReadState);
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
                        clip = ClipOf(setting.Read<string>());
                        break;
                    case "blend":
                        blendClip = ClipOf(setting.Read<string>());
                        break;
                    case "weight":
                        weightIndex = Array.FindIndex(floats, value => value.Name == setting.Read<string>());
                        break;
                    case "next":
                        next = Array.IndexOf(names, setting.Read<string>());
                        if (next < 0)
                            throw new ContentException("next", $"there is no state {setting.Value}");
                        break;
                    case "fade":
                        fade = setting.Read<float>();
                        break;
                    default:
                        triggerIndex = Array.FindIndex(ints, value => value.Name == setting.Name);
                        if (triggerIndex < 0)
                            throw new ContentException(setting.Name, "a state can have clip, blend, weight, next, fade and one of the ints");
                        triggerValue = setting.Read<int>();
                        break;
                }
            }

            if (clip < 0)
                throw new ContentException("", "there is no such clip");
            if (blendClip >= 0 != weightIndex >= 0)
                throw new ContentException("", "\"blend\" needs a clip, and \"weight\" one of the floats");
            return new ControllerState(state.Name, clip, blendClip, weightIndex, triggerIndex, triggerValue, next, fade);
        }

        int ClipOf(string name) => Array.FindIndex(clips, clip => clip.Name == name);
    }

    private static T[] ReadOptional<T>(JsonElement json, string name, Func<JsonProperty, T> readMember) =>
        json.TryGetProperty(name, out var found) ? [.. found.ReadMembers(name, readMember)] : [];
}
