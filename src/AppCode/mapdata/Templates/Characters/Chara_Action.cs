using System.Xml;
using GameEngine.GameData;
using GameEngine.Utils;

namespace GameEngine.SceneNS;

/// <summary>A character that walks between points of a template and performs actions there.</summary>
public sealed class Chara_Action(int order)
{
    private const int MaxTotalWeight = 15;
    private const string FlagEffectName = "Ddt_flag";
    private const int CharacterUidOffset = 10000;
    private const float CharacterScale = 0.4f;

    /// <summary>Duration of a pause and of a speech bubble, in seconds.</summary>
    private const float ActDuration = 2;

    /// <summary>The character has reached a point if the squared distance to it is less than this.</summary>
    private const float SquaredArrivalDistance = 1e-10f;
    private const int NoPoint = -1;

    public int action_order = order;

    /// <summary>A name for designers. Not used by the game.</summary>
    public string name = $"组别：{order}";

    /// <summary>The template's position in the preview.</summary>
    public Vector3 city_center;

    /// <summary>The template's scale in the preview. It only affects the initial position of the character.</summary>
    public float template_scale;

    /// <summary>Positions relative to the template's center.</summary>
    public List<Vector3> point_list = [];
    public List<CharaAct> act_list = [];

    private readonly List<IPreviewEffect> _flagEffects = [];

    /// <summary>
    /// The world positions of the path's points. Cleared when a point is added or removed, and recalculated in the next frame.
    /// </summary>
    private readonly List<Vector3> _waypoints = [];

    private IPreviewCharacter? _character;
    private int _targetPointIndex = 1;
    private int _previousPointIndex = NoPoint;
    private float _waitStartTime;
    private float _talkStartTime;
    private bool _isWaiting;
    private bool _isTalking;
    private bool _isPlaying;
    private bool _isShown;

    internal static Chara_Action CreateByFile(DataReader reader) => new(0)
    {
        action_order = reader.ReadInt32(),
        point_list = reader.ReadList(12, static from => from.ReadVector3()),
        act_list = reader.ReadList(12, CharaAct.CreateByFile),
    };

    internal static Chara_Action CreateByXml(XmlElement node)
    {
        var read = new Chara_Action(XMLUtils.getNodeAttributeInt(node, "action_order", 0))
        {
            city_center = XMLUtils.getNodeAttributeVector3(node, "city_center", Vector3.Zero),
            template_scale = XMLUtils.getNodeAttributeFloat(node, "template_scale", 0),
            point_list = [.. XMLUtils.getNodeAttributeVector3List(node, "point_list") ?? []],
            act_list = [.. node.ItemsOf("act_list").Select(CharaAct.CreateByXml)],
        };
        read.name = XMLUtils.getNodeAttributeStr(node, "name", read.name);
        return read;
    }

    public void AddCharaAct() => act_list.Add(new CharaAct { act_order = act_list.Count });

    public void RemoveCharaAct(CharaAct act) => act_list.Remove(act);

    /// <summary>Whether the sum of all weights is small enough that each action can be chosen.</summary>
    public bool CheckParamWeightsIsValid()
    {
        var sum = 0L;
        foreach (var act in act_list)
        {
            if (act.param_list.Count > 1 && (sum += act.param_list[1]) > MaxTotalWeight)
                return false;
        }

        return true;
    }

    public void writeFile(BinaryWriter writer)
    {
        writer.Write(action_order);
        writer.WriteList(point_list, static (to, point) => to.Write(point));
        writer.WriteList(act_list, static (to, act) => act.writeFile(to));
    }

    public void writeToXML(XmlElement node)
    {
        XMLUtils.setNodeAttributeInt(node, "action_order", action_order);
        XMLUtils.setNodeAttributeStr(node, "name", name);
        XMLUtils.setNodeAttributeVector3(node, "city_center", city_center);
        XMLUtils.setNodeAttributeFloat(node, "template_scale", template_scale);
        XMLUtils.setNodeAttributeVector3List(node, "point_list", [.. point_list]);
        var list = node.AddChild("act_list");
        foreach (var act in act_list)
            act.writeToXML(list.AddChild("act_node"));
    }

    public void AddPoint(Vector3 pos)
    {
        point_list.Add(pos);
        _waypoints.Clear();
        AddFlag(pos);
    }

    public void RemovePoint(int order)
    {
        if (order < 0 || order >= point_list.Count)
            return;

        point_list.RemoveAt(order);
        _waypoints.Clear();
        if (order >= _flagEffects.Count)
            return;

        _flagEffects[order].Remove();
        _flagEffects.RemoveAt(order);
    }

    /// <summary>Moves a point of the path, and its flag in the preview.</summary>
    public void ChangePoint(int point_id, Vector3 new_point)
    {
        if (point_id < 0 || point_id >= point_list.Count)
            return;

        point_list[point_id] = new_point;
        UpdateWaypoints();
        _waypoints.AddRange(_waypoints.AsEnumerable().Reverse().ToArray());
        if (point_id < _flagEffects.Count)
            _flagEffects[point_id].SetPosition(new_point + city_center);
    }

    /// <summary>Creates the character, and a flag at each point.</summary>
    public void InitAni()
    {
        if (_isShown || point_list.Count == 0 || ITemplatePreview.Current is not { } host)
            return;

        _character ??= host.AddCharacter(action_order + CharacterUidOffset);
        if (_character == null)
            return;

        var start = point_list[0] * template_scale + city_center;
        _character.SetScale(CharacterScale);
        _character.Place(start, point_list.Count > 1 ? start - point_list[1] * template_scale : point_list[0] * template_scale);
        _character.SetSpeed(1);
        foreach (var point in point_list)
            AddFlag(point);
        _isShown = true;
    }

    public void ClearAni()
    {
        foreach (var effect in _flagEffects)
            effect.Remove();
        _flagEffects.Clear();
        _character?.Remove();
        _character = null;
        _isPlaying = false;
        _isShown = false;
    }

    public void SetPlayTrigger(bool is_play)
    {
        _isPlaying = is_play;
        if (!is_play)
            StopAni();
    }

    public void StopAni() => _character?.Stop();

    public void SetArmyPosition(Vector3 pos) => _character?.WalkTo(pos);

    public Vector3 GetCurPos() => _character?.Position ?? Vector3.Zero;

    /// <summary>Updates the character in the preview. Called once per frame.</summary>
    public void PlayAni()
    {
        UpdateTimes();
        if (!_isPlaying || point_list.Count == 0 || _character == null)
            return;
        if (_waypoints.Count == 0)
            UpdateWaypoints();
        if (_targetPointIndex >= _waypoints.Count)
            return;

        if (_character.Position != _waypoints[_targetPointIndex])
            SetArmyPosition(_waypoints[_targetPointIndex]);
        if (Vector3.DistanceSquared(_character.Position, _waypoints[_targetPointIndex]) >= SquaredArrivalDistance)
            return;

        var act = RandomAction();
        if (!_isWaiting && !_isTalking)
            DoCharaAction(act);
        if (!_isWaiting)
            SetArmyPosition(_waypoints[_targetPointIndex]);
    }

    public void UpdateTimes()
    {
        _isWaiting &= TimeHelper.curRealtime - _waitStartTime < ActDuration;
        _isTalking &= TimeHelper.curRealtime - _talkStartTime < ActDuration;
    }

    /// <summary>
    /// Chooses a random action by weight. Returns its index among the actions with a weight. On the boundary between two actions, the
    /// later one is chosen.
    /// </summary>
    public int RandomAction()
    {
        var random = GetRandom(0, MaxTotalWeight);
        var (chosen, index, sum) = (0, 0, 0);
        foreach (var act in act_list)
        {
            if (act.param_list is not [_, var weight])
                continue;

            if (sum <= random && random <= sum + weight)
                chosen = index;
            sum += weight;
            index++;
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
                StartWaiting();
                break;
            case Action_Type.语音气泡框:
                _talkStartTime = TimeHelper.curRealtime;
                _isTalking = true;
                break;
            case Action_Type.改变动作:
                StartWaiting();
                _character?.Play("attack");
                break;
            case Action_Type.随机移动:
                RandomPoint();
                break;
        }
    }

    /// <summary>Chooses a point other than the current and the previous one. The first call always chooses the second point.</summary>
    public void RandomPoint()
    {
        if (_previousPointIndex == NoPoint)
        {
            (_targetPointIndex, _previousPointIndex) = (1, 0);
            return;
        }

        int[] others =
            [.. Enumerable.Range(0, point_list.Count).Where(point => point != _targetPointIndex && point != _previousPointIndex)];
        if (others.Length > 0)
            (_targetPointIndex, _previousPointIndex) =
                (others[Math.Min((int)GetRandom(0, others.Length), others.Length - 1)], _targetPointIndex);
    }

    /// <summary>Returns a random integer, which only changes once per second.</summary>
    public static float GetRandom(int min, int max) =>
        min + RandomUtils.GetRandom((int)TimeHelper.curRealtime, 0) * (max - min) / 100;

    private void AddFlag(Vector3 point)
    {
        if (ITemplatePreview.Current?.AddEffect(FlagEffectName) is not { } flag)
            return;

        flag.SetPosition(point + city_center);
        _flagEffects.Add(flag);
    }

    private void StartWaiting()
    {
        _waitStartTime = TimeHelper.curRealtime;
        _isWaiting = true;
    }

    private void UpdateWaypoints()
    {
        _waypoints.Clear();
        _waypoints.AddRange(point_list.Select(point => point + city_center));
    }
}
