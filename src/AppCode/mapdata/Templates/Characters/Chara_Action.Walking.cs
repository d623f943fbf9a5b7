using GameEngine.Utils;

namespace GameEngine.SceneNS;

// The preview of the walk. It takes a step a frame.
public sealed partial class Chara_Action
{
    private const int FirstUid = 10000;
    private const float FigureScale = 0.4f;

    /// <summary>Seconds that a stay and a speech bubble last.</summary>
    private const float ActSeconds = 2;
    private const float Near = 1e-10f;
    private const int NoPoint = -1;

    /// <summary>The points in the world, in the order of the walk. Empty until the next step after a point came or went.</summary>
    private readonly List<Vector3> _wayPoints = [];

    private IPreviewFigure? _figure;

    private int _targetPoint = 1;
    private int _previousPoint = NoPoint;

    private float _stayStart;
    private float _talkStart;
    private bool _isStaying;
    private bool _isTalking;
    private bool _isPlaying;
    private bool _isShown;

    /// <summary>Makes the figure and a flag at each point.</summary>
    public void InitAni()
    {
        if (_isShown || point_list.Count == 0 || ITemplatePreview.Host is not { } host)
            return;

        _figure ??= host.AddFigure(action_order + FirstUid);
        if (_figure == null)
            return;

        var start = point_list[0] * template_scale + city_center;
        _figure.SetScale(FigureScale);
        _figure.Place(start, point_list.Count > 1 ? start - point_list[1] * template_scale : point_list[0] * template_scale);
        _figure.SetSpeed(1);
        foreach (var point in point_list)
            AddFlag(point);
        _isShown = true;
    }

    public void ClearAni()
    {
        foreach (var flag in _flags)
            flag.Remove();
        _flags.Clear();
        _figure?.Remove();
        _figure = null;
        _isPlaying = false;
        _isShown = false;
    }

    public void SetPlayTrigger(bool is_play)
    {
        _isPlaying = is_play;
        if (!is_play)
            StopAni();
    }

    public void StopAni() => _figure?.Stop();

    public void SetArmyPosition(Vector3 pos) => _figure?.WalkTo(pos);

    public Vector3 GetCurPos() => _figure?.Position ?? Vector3.Zero;

    public void PlayAni()
    {
        UpdateTimes();
        if (!_isPlaying || point_list.Count == 0 || _figure == null)
            return;
        if (_wayPoints.Count == 0)
            SetWay();
        if (_targetPoint >= _wayPoints.Count)
            return;

        if (_figure.Position != _wayPoints[_targetPoint])
            SetArmyPosition(_wayPoints[_targetPoint]);
        if (Vector3.DistanceSquared(_figure.Position, _wayPoints[_targetPoint]) >= Near)
            return;

        var act = RandomAction();
        if (!_isStaying && !_isTalking)
            DoCharaAction(act);
        if (!_isStaying)
            SetArmyPosition(_wayPoints[_targetPoint]);
    }

    public void UpdateTimes()
    {
        _isStaying &= TimeHelper.curRealtime - _stayStart < ActSeconds;
        _isTalking &= TimeHelper.curRealtime - _talkStart < ActSeconds;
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
                _talkStart = TimeHelper.curRealtime;
                _isTalking = true;
                break;
            case Action_Type.改变动作:
                Stay();
                _figure?.Play("attack");
                break;
            case Action_Type.随机移动:
                RandomPoint();
                break;
        }
    }

    /// <summary>Chooses a point other than the present and the last one. The first walk always leads to the second point.</summary>
    public void RandomPoint()
    {
        if (_previousPoint == NoPoint)
        {
            (_targetPoint, _previousPoint) = (1, 0);
            return;
        }

        int[] others = [.. Enumerable.Range(0, point_list.Count).Where(point => point != _targetPoint && point != _previousPoint)];
        if (others.Length > 0)
            (_targetPoint, _previousPoint) = (others[Math.Min((int)GetRandom(0, others.Length), others.Length - 1)], _targetPoint);
    }

    /// <summary>A whole number; the same all through a second.</summary>
    public static float GetRandom(int min, int max) =>
        min + RandomUtils.GetRandom((int)TimeHelper.curRealtime, 0) * (max - min) / 100;

    private void Stay()
    {
        _stayStart = TimeHelper.curRealtime;
        _isStaying = true;
    }

    private void SetWay()
    {
        _wayPoints.Clear();
        _wayPoints.AddRange(point_list.Select(point => point + city_center));
    }
}
