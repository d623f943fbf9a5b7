namespace GameEngine.SceneNS;

// Editing of the path's points. The preview shows a flag at each point.
public sealed partial class Chara_Action
{
    private const string Flag = "Ddt_flag";

    private readonly List<IPreviewEffect> _flags = [];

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
        if (order >= _flags.Count)
            return;

        _flags[order].Remove();
        _flags.RemoveAt(order);
    }

    /// <summary>Moves a point. Afterwards, the character in the preview walks to the last point and back.</summary>
    public void ChangePoint(int point_id, Vector3 new_point)
    {
        if (point_id < 0 || point_id >= point_list.Count)
            return;

        point_list[point_id] = new_point;
        UpdateWaypoints();
        _waypoints.AddRange(_waypoints.AsEnumerable().Reverse().ToArray());
        if (point_id < _flags.Count)
            _flags[point_id].SetPosition(new_point + city_center);
    }

    private void AddFlag(Vector3 point)
    {
        if (ITemplatePreview.Host?.AddEffect(Flag) is not { } flag)
            return;

        flag.SetPosition(point + city_center);
        _flags.Add(flag);
    }
}
