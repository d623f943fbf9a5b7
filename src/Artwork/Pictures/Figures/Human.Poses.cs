namespace Artwork;

// Body movements that don't depend on what the hands hold.
internal abstract partial class Human
{
    /// <summary>
    /// The duration of two steps in seconds, and half the length of a step. They match the speed of all armies, 1.92 meters per second, so
    /// that feet don't slide.
    /// </summary>
    protected const float MarchTime = 0.75f;
    protected const float MarchStride = 0.36f;

    protected void StandFirm(Posture posture, float apart)
    {
        Plant(posture, LeftFoot, 0.04f, -apart);
        Plant(posture, RightFoot, -0.04f, apart);
    }

    protected void Breathe(Posture posture, float time)
    {
        var breath = Motion.Wave(time);
        posture.Move(Hips, y: -0.012f + 0.006f * breath);
        posture.Turn(Chest, x: 1.5f * breath);
        posture.Turn(Head, x: -1.5f * breath, y: 4 * Motion.Wave(time, 0.3f));
        StandFirm(posture, 0.05f);
    }

    protected void Run(Posture posture, float time)
    {
        posture.Turn(Hips, x: 8);
        posture.Turn(Chest, x: 10);
        posture.Turn(Head, x: -12);
        Walk(posture, time, 0.46f, 0.26f);
    }

    /// <summary>Staggers after a hit.</summary>
    protected void Reel(Posture posture, float time)
    {
        var (aside, forward) = (Motion.Wave(time), Motion.Wave(time, 0.25f));
        posture.Move(Hips, x: 0.05f * aside, y: -0.05f, z: 0.04f * forward);
        posture.Turn(Chest, x: 10 + 8 * forward, z: -10 * aside);
        posture.Turn(Head, x: 12 + 10 * forward, z: -16 * aside);
        StandFirm(posture, 0.08f);
    }

    /// <summary>Sinks to the knees and falls on the back. Returns how far the back has come down, from 0 to 1.</summary>
    protected float Fall(Posture posture, float time)
    {
        var knees = Motion.Keys(time, (0, 0), (0.35f, 1));
        var back = Motion.Keys(time, (0.25f, 0), (0.8f, 1));
        posture.Move(Hips, y: -0.3f * knees - 0.42f * back, z: -0.1f * knees - 0.3f * back);
        posture.Turn(Hips, x: -82 * back);
        posture.Turn(Chest, x: 18 * knees * (1 - back));
        posture.Turn(Head, x: 25 * knees * (1 - back), z: 14 * back);
        foreach (var (foot, side) in new[] { (LeftFoot, -1), (RightFoot, 1) })
        {
            var place = foot.Place + new Vector3(0.08f * side, 0.01f, 0.28f + 0.08f * side) * back;
            posture.Reach(foot, place, new(0.5f * side * back, 1, 1));
            posture.Hold(foot, x: -50 * back, y: 25 * side * back);
        }

        return back;
    }

    /// <param name="ease">From 0 (standing to attention) to 1 (at ease).</param>
    /// <param name="side">The direction in which the figure looks, from -1 (left) to 1 (right).</param>
    protected void LookAround(Posture posture, float ease, float side)
    {
        posture.Move(Hips, x: 0.05f * ease, y: -0.02f);
        posture.Turn(Chest, y: 10 * side, z: -4 * ease);
        posture.Turn(Head, x: -4 * ease, y: 38 * side);
        StandFirm(posture, 0.05f);
    }
}
