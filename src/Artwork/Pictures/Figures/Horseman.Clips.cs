namespace Artwork;

internal abstract partial class Horseman
{
    /// <summary>Poses the people on the horse or behind it.</summary>
    /// <param name="strike">From -1 (weapon drawn back) to 1 (enemy hit).</param>
    /// <param name="up">From 0 (at rest) to 1 (weapon raised to the sky).</param>
    protected abstract void Sit(Posture posture, float time, float strike, float up);

    /// <summary>Turns the wheels, if there are any.</summary>
    /// <param name="strides">The distance in half steps of the horse.</param>
    protected virtual void Roll(Posture posture, float strides)
    {
    }

    protected void AddClips()
    {
        AddClip("stand", 2.4f, ClipEnd.Repeats, (posture, time) => Wait(posture, time));
        AddClip("walk", WalkTime, ClipEnd.Repeats, (posture, time) => Go(posture, time, WalkStride, 0.16f, 0.25f));
        AddClip("run", 0.6f, ClipEnd.Repeats, (posture, time) => Go(posture, time, 0.55f, 0.3f, 0.12f));
        AddStrike("attack", 0.9f, 1);
        AddStrike("attack2", 1.05f, 0.85f);
        AddStrike("skill", 1.1f, 1.1f);
        AddStrike("throw_atk", 0.9f, 1);
        AddClip("throw_idle", 0.5f, ClipEnd.Ends, (posture, time) => Wait(posture, 0, up: Motion.Keys(time, (0, 0), (1, 0.3f))));
        AddClip("skill2", 1.4f, ClipEnd.Ends, Rear);
        AddClip("skill3", 1.2f, ClipEnd.Repeats, (posture, time) => Wait(posture, time, up: 0.8f - 0.2f * MathF.Cos(time * MathF.Tau)));
        AddClip("dizzy", 1.4f, ClipEnd.Ends, (posture, time) =>
        {
            posture.Turn(Trunk, z: 6 * Motion.Wave(time));
            Wait(posture, time, nod: 14 * MathF.Sin(time * MathF.PI));
        });
        AddClip("die", 1.1f, ClipEnd.Stays, (posture, time) =>
        {
            var down = Motion.Keys(time, (0, 0), (0.2f, 0.05f), (0.75f, 1));
            posture.Turn(Root, z: 84 * down);
            posture.Move(Root, x: 0.5f * down, y: 0.2f * down);
            Wait(posture, 0, nod: 20 * down);
        });
        AddClip("idle_pre", 0.8f, ClipEnd.Ends, (posture, time) => Wait(posture, 0, nod: 62 * Tint.Step(0, 1, time)));
        AddClip("idle_loop", 2.4f, ClipEnd.Ends, (posture, time) => Wait(posture, time, nod: 62 + 4 * Motion.Wave(time * 3)));
        AddClip("idle_end", 0.8f, ClipEnd.Ends, (posture, time) => Wait(posture, 0, nod: 62 * (1 - Tint.Step(0, 1, time))));
    }

    private void AddStrike(string name, float seconds, float strength) => AddClip(name, seconds, ClipEnd.Ends, (posture, time) =>
        Wait(posture, 0, strike: strength * Motion.Keys(time, (0, 0), (0.35f, -0.8f), (0.52f, 1), (0.65f, 0.9f), (1, 0))));

    /// <param name="nod">The angle by which the horse lowers its neck, in degrees.</param>
    private void Wait(Posture posture, float time, float strike = 0, float up = 0, float nod = 0)
    {
        posture.Move(Trunk, y: -0.02f + 0.006f * Motion.Wave(time), z: 0.06f * strike);
        Nod(posture, nod + 3 * Motion.Wave(time, 0.2f), 8 * Motion.Wave(time));
        foreach (var hoof in _hooves)
            MoveHoof(posture, hoof, 0, 0, 0);
        Sit(posture, time, strike, up);
    }

    /// <param name="beat">The delay of each leg after the previous one.</param>
    private void Go(Posture posture, float time, float stride, float lift, float beat)
    {
        posture.Move(Trunk, y: -0.03f - 0.1f * stride + 0.05f * stride * MathF.Cos(time * 2 * MathF.Tau));
        posture.Turn(Trunk, x: 4 * stride * Motion.Wave(time));
        Nod(posture, 5 * Motion.Wave(time * 2), 14 * Motion.Wave(time));
        for (var i = 0; i < _hooves.Length; i++)
            MoveHoof(posture, _hooves[i], (time + i * beat) % 1, stride, lift);
        Sit(posture, time, 0.04f * Motion.Wave(time * 2), 0);
        Roll(posture, 4 * time);
    }

    /// <summary>Rears up on the hind legs.</summary>
    private void Rear(Posture posture, float time)
    {
        var up = Motion.Keys(time, (0, 0), (0.35f, 1), (0.65f, 0.9f), (1, 0));
        posture.Turn(Trunk, x: -32 * up);
        posture.Move(Trunk, y: 0.16f * up, z: -0.1f * up);
        Nod(posture, 18 * up, 10 * up);
        foreach (var hoof in _hooves)
        {
            var isFore = hoof.Place.Z > Trunk.Place.Z;
            if (isFore)
                posture.Reach(hoof, hoof.Place + new Vector3(0, 0.75f + 0.12f * Motion.Wave(time * 2), 0.12f) * up, Vector3.UnitZ);
            else
                MoveHoof(posture, hoof, 0, 0, 0);
        }

        Sit(posture, time, 0, up);
    }

    private void Nod(Posture posture, float nod, float swish)
    {
        posture.Turn(_neck, x: nod);
        posture.Turn(_muzzle, x: nod * 0.25f);
        posture.Turn(_tail, x: -6, z: swish);
    }

    /// <summary>The knees of a horse bend forward at the forelegs, and backward at the hind legs.</summary>
    private void MoveHoof(Posture posture, Bone hoof, float time, float stride, float lift) =>
        MoveFoot(posture, hoof, time, stride, lift, hoof.Place.Z > Trunk.Place.Z ? 1 : -1);
}
