using System.Text.Json;
using System.Text.Json.Nodes;
using SharpGLTF.Schema2;

namespace Platform;

/// <summary>
/// Reads the animations of a .glb file. Their "extras" may hold { "loops": false, "events": [ { "time": 0.4, "method": "Hit",
/// "value": 3 } ] }. By default, clips loop.
/// </summary>
internal static class ModelAnimationReader
{
    private const float FramesPerSecond = 30;

    public static AnimationClip Read(Animation animation, IReadOnlyList<Node> nodes)
    {
        var frames = Math.Max((int)MathF.Ceiling(animation.Duration * FramesPerSecond), 1);
        var times = Enumerable.Range(0, frames + 1).Select(frame => animation.Duration * frame / frames).ToArray();

        // Keeps the order of the nodes, with parents first: the first track provides the root motion.
        var tracks = nodes.Where(node => animation.FindChannels(node).Any()).Select(node => new ClipTrack(
            ModelFormat.GetName(node),
            Sample(animation.FindTranslationChannel(node)?.GetTranslationSampler(), times, ModelFormat.Mirror),
            Sample(animation.FindRotationChannel(node)?.GetRotationSampler(), times, ModelFormat.Mirror),
            Sample(animation.FindScaleChannel(node)?.GetScaleSampler(), times, static scale => scale)));
        var extras = (animation.Extras ?? new JsonObject()).Deserialize<JsonElement>();
        return new AnimationClip(
            animation.Name ?? "", animation.Duration, !extras.TryGetProperty("loops", out var loops) || loops.GetBoolean(),
            [.. tracks], ClipFormat.ReadEvents(extras));
    }

    /// <summary>
    /// Samples a channel at the given times. Returns a single value if the channel is constant, and an empty array if there is no sampler.
    /// </summary>
    private static T[] Sample<T>(IAnimationSampler<T>? sampler, float[] times, Func<T, T> convert) where T : struct
    {
        if (sampler == null)
            return [];

        var curve = sampler.CreateCurveSampler();
        var values = Array.ConvertAll(times, time => convert(curve.GetPoint(time)));
        return values.All(value => value.Equals(values[0])) ? values[..1] : values;
    }
}
