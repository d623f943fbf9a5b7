using System.Text.Json;

namespace GameEngine.StoryNS;

/// <summary>A clip that calls a function in the scripts' "TimelineStoryMgr" whenever the playhead enters it.</summary>
internal sealed class StoryLuaBehaviour(TimelineClip owningClip)
{
    private const int ArgumentCount = 9;

    private readonly string _functionName = "TimelineStoryMgr." + ReadString(owningClip.Settings, "func");

    /// <summary>The clip's duration in seconds, followed by its string arguments.</summary>
    private readonly object?[] _arguments =
        [owningClip.Duration, .. Enumerable.Range(1, ArgumentCount).Select(i => ReadString(owningClip.Settings, $"arg{i}"))];

    private bool _isPlayheadInside;

    public void UpdateBehaviour(in TimelineFrame frame)
    {
        // The end is exclusive, but a clip without a duration contains its start.
        var isInside = owningClip.Start == frame.Time || (owningClip.Start < frame.Time && frame.Time < owningClip.End);

        // In a slow frame, the playhead may skip short clips.
        var hasPassedStart = !frame.IsSeek && frame.PreviousTime < owningClip.Start && owningClip.Start <= frame.Time;
        if (!_isPlayheadInside && (isInside || hasPassedStart))
            DoFunc();
        _isPlayheadInside = isInside;
    }

    private void DoFunc() => LuaScriptMgr.CallFunctionSafely(_functionName, _arguments);

    private static string ReadString(JsonElement settings, string name) =>
        settings.TryGetProperty(name, out var value) ? value.ToString() : "";
}
