using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>The preview of the walk. It takes a step a frame.</summary>
public sealed partial class Chara_Action
{
    private const int FirstUid = 10000;
    private const float FigureScale = 0.4f;

    /// <summary>Seconds that a stay and a speech bubble last.</summary>
    private const float ActSeconds = 2;
    private const float Near = 1e-10f;
    private const int NoPoint = -1;

    /// <summary>The points in the world, in the order of the walk. Empty until the next step after a point came or went.</summary>
    private readonly List<Vector3> play_point_list = [];

    private IPreviewFigure? force;

    /// <summary>The point that the figure walks to, and the one that it came from.</summary>
    private int _target = 1;
    private int _last = NoPoint;

    private float stay_time;
    private float talk_time;
    private bool is_stay;
    private bool is_talk;
    private bool is_playing;
    private bool is_inited;

    /// <summary>Makes the figure and a flag at each point.</summary>
    public void InitAni()
    {
        if (is_inited || point_list.Count == 0 || ITemplatePreview.Host is not { } host)
            return;

        force ??= host.AddFigure(action_order + FirstUid);
        if (force == null)
            return;

        var start = point_list[0] * template_scale + city_center;
        force.SetScale(FigureScale);
        force.Place(start, point_list.Count > 1 ? start - point_list[1] * template_scale : point_list[0] * template_scale);
        force.SetSpeed(1);
        foreach (var point in point_list)
            AddFlag(point);
        is_inited = true;
    }

    public void ClearAni()
    {
        foreach (var flag in eff_list)
            flag.Remove();
        eff_list.Clear();
        force?.Remove();
        force = null;
        is_playing = false;
        is_inited = false;
    }

    public void SetPlayTrigger(bool is_play)
    {
        is_playing = is_play;
        if (!is_play)
            StopAni();
    }

    public void StopAni() => force?.Stop();

    public void SetArmyPosition(Vector3 pos) => force?.WalkTo(pos);

    public Vector3 GetCurPos() => force?.Position ?? Vector3.Zero;

    public void PlayAni()
    {
        UpdateTimes();
        if (!is_playing || point_list.Count == 0 || force == null)
            return;
        if (play_point_list.Count == 0)
            SetWay();
        if (_target >= play_point_list.Count)
            return;

        if (force.Position != play_point_list[_target])
            SetArmyPosition(play_point_list[_target]);
        if (Vector3.DistanceSquared(force.Position, play_point_list[_target]) >= Near)
            return;

        var act = RandomAction();
        if (!is_stay && !is_talk)
            DoCharaAction(act);
        if (!is_stay)
            SetArmyPosition(play_point_list[_target]);
    }

    public void UpdateTimes()
    {
        is_stay &= TimeHelper.curRealtime - stay_time < ActSeconds;
        is_talk &= TimeHelper.curRealtime - talk_time < ActSeconds;
    }

    /// <summary>Draws one of the acts that have a weight. On a border between two, the later one wins.</summary>
    public int RandomAction()
    {
        var drawn = GetRandom(0, MostWeight);
        var (chosen, place, sum) = (0, 0, 0);
        foreach (var act in act_list)
        {
            if (act.param_list is not [_, var weight])
                continue;

            if (sum <= drawn && drawn <= sum + weight)
                chosen = place;
            sum += weight;
            place++;
        }

        return chosen;
    }

    public void DoCharaAction(int act_id)
    {
        if (act_id < 0 || act_id >= act_list.Count)
            return;

        switch (act_list[act_id].act_type)
        {
            case Action_Type.停留:
                Stay();
                break;
            case Action_Type.语音气泡框:
                talk_time = TimeHelper.curRealtime;
                is_talk = true;
                break;
            case Action_Type.改变动作:
                Stay();
                force?.Play("attack");
                break;
            case Action_Type.随机移动:
                RandomPoint();
                break;
        }
    }

    /// <summary>Chooses a point other than the present and the last one. The first walk always leads to the second point.</summary>
    public void RandomPoint()
    {
        if (_last == NoPoint)
        {
            (_target, _last) = (1, 0);
            return;
        }

        int[] others = [.. Enumerable.Range(0, point_list.Count).Where(point => point != _target && point != _last)];
        if (others.Length > 0)
            (_target, _last) = (others[Math.Min((int)GetRandom(0, others.Length), others.Length - 1)], _target);
    }

    /// <summary>A whole number; the same all through a second.</summary>
    public static float GetRandom(int min, int max) =>
        min + RandomUtils.GetRandom((int)TimeHelper.curRealtime, 0) * (max - min) / 100;

    private void Stay()
    {
        stay_time = TimeHelper.curRealtime;
        is_stay = true;
    }

    private void SetWay()
    {
        play_point_list.Clear();
        play_point_list.AddRange(point_list.Select(point => point + city_center));
    }
}
