namespace GameEngine.SceneNS;

/// <summary>The points that the editor changes, each with a flag in the preview.</summary>
public sealed partial class Chara_Action
{
    private const string Flag = "Ddt_flag";

    private readonly List<IPreviewEffect> eff_list = [];

    public void AddPoint(Vector3 pos)
    {
        point_list.Add(pos);
        play_point_list.Clear();
        AddFlag(pos);
    }

    public void RemovePoint(int order)
    {
        if (order < 0 || order >= point_list.Count)
            return;

        point_list.RemoveAt(order);
        play_point_list.Clear();
        if (order >= eff_list.Count)
            return;

        eff_list[order].Remove();
        eff_list.RemoveAt(order);
    }

    /// <summary>From then on the figure's way leads to the last point and back.</summary>
    public void ChangePoint(int point_id, Vector3 new_point)
    {
        if (point_id < 0 || point_id >= point_list.Count)
            return;

        point_list[point_id] = new_point;
        SetWay();
        play_point_list.AddRange(play_point_list.AsEnumerable().Reverse().ToArray());
        if (point_id < eff_list.Count)
            eff_list[point_id].SetPosition(new_point + city_center);
    }

    private void AddFlag(Vector3 point)
    {
        if (ITemplatePreview.Host?.AddEffect(Flag) is not { } flag)
            return;

        flag.SetPosition(point + city_center);
        eff_list.Add(flag);
    }
}
