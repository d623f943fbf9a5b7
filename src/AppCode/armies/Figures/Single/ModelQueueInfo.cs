namespace GameEngine.CharaSLG;

/// <summary>The copies of one model that wait in the pool, and when it was last used.</summary>
internal sealed class ModelQueueInfo
{
    public Queue<SLGUnitModelObj> model_queue { get; } = [];

    public int last_battle_cnt { get; set; }

    public int last_gc_cnt { get; set; }

    public void Touch((int Battle, int CleanUp) stamp)
    {
        last_battle_cnt = Math.Max(last_battle_cnt, stamp.Battle);
        last_gc_cnt = Math.Max(last_gc_cnt, stamp.CleanUp);
    }
}
