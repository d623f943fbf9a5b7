/*
 * Turns simple shapes into triangles of the body, handing each to Add with a rough outward
 * direction from which Add picks the winding, so corners may be listed in any order. Balls and
 * cones go straight into the body and draw from its seeded generator, so an extra draw changes
 * everything drawn after it. Boxes and roofs are built around the origin in a body of their own,
 * then turned and moved into place, which also starts a new part with its own shadow.
 */
namespace ContentBuilder;

/// <summary>The shapes that bodies are put together from.</summary>
internal sealed partial class Solid
{
    private static readonly Vector3[] s_ballCorners = MakeBallCorners();
    /// <summary>
    /// Three indices into s_ballCorners for each of the twenty faces; reordering the corners in
    /// MakeBallCorners breaks them.
    /// </summary>
    private static readonly int[] s_ballFaces =
    [
        0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
        3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
    ];

    /// <summary>An uneven ball, lighter towards its top.</summary>
    /// <param name="rough">0 for even to 1.</param>
    public void AddBall(Vector3 middle, Vector3 radii, Vector3 tint, float rough = 0.25f, float sway = 0)
    {
        // One bump for each corner, not each face, so that faces sharing a corner still meet
        // without cracks.
        var bumps = new float[s_ballCorners.Length];
        for (var i = 0; i < bumps.Length; i++)
            bumps[i] = 1 + Random(-rough, rough);
        // Turns the corners before the radii stretch them: the facets differ from ball to ball,
        // but the ball's long and short axes stay level and upright.
        var turn = Quaternion.CreateFromYawPitchRoll(Random(0, 6), Random(-0.4f, 0.4f), 0);
        for (var i = 0; i < s_ballFaces.Length; i += 3)
        {
            var (a, b, c) = (Corner(s_ballFaces[i]), Corner(s_ballFaces[i + 1]), Corner(s_ballFaces[i + 2]));
            var outwards = (a + b + c) / 3 - middle;
            // Runs from about 0.72 below, where the clamp holds at -0.6, to about 1.05 on a top
            // face, give or take 0.05. It divides by radii.Y, which must not be 0.
            var light = 0.86f + 0.24f * Math.Clamp(outwards.Y / radii.Y, -0.6f, 1) + Random(-0.05f, 0.05f);
            Add(a, b, c, outwards, tint * light, sway);
        }

        Vector3 Corner(int index) => middle + Vector3.Transform(s_ballCorners[index], turn) * radii * bumps[index];
    }

    /// <summary>A round and smooth ball.</summary>
    public void AddSmoothBall(Vector3 middle, Vector3 radii, Vector3 tint)
    {
        // Two rounds of splitting make 16 triangles of each face, 320 in all.
        for (var i = 0; i < s_ballFaces.Length; i += 3)
            Split(s_ballCorners[s_ballFaces[i]], s_ballCorners[s_ballFaces[i + 1]], s_ballCorners[s_ballFaces[i + 2]], 2);

        void Split(Vector3 a, Vector3 b, Vector3 c, int times)
        {
            if (times == 0)
            {
                Add(middle + a * radii, middle + b * radii, middle + c * radii, a + b + c, tint);
                return;
            }

            // Pushes the middle of each edge out to the unit sphere. Neighbouring faces work out
            // the same point for a shared edge, so no gaps open.
            var (ab, bc, ca) = (Vector3.Normalize(a + b), Vector3.Normalize(b + c), Vector3.Normalize(c + a));
            Split(a, ab, ca, times - 1);
            Split(ab, b, bc, times - 1);
            Split(ca, bc, c, times - 1);
            Split(ab, bc, ca, times - 1);
        }
    }

    /// <summary>A pointed or blunt cone.</summary>
    public void AddCone(Vector3 foot, float radius, float topRadius, float height, int sides, Vector3 tint, float rough = 0, float sway = 0)
    {
        var turn = Random(0, 6);
        var low = new Vector3[sides];
        var high = new Vector3[sides];
        for (var i = 0; i < sides; i++)
        {
            var (sin, cos) = MathF.SinCos(turn + MathF.Tau * i / sides);
            // Only the foot is roughened; the top ring stays even. The draws are made even when
            // rough is 0.
            var bump = 1 + Random(-rough, rough);
            low[i] = foot + new Vector3(cos * radius * bump, Random(-rough, rough) * height * 0.16f, sin * radius * bump);
            high[i] = foot + new Vector3(cos * topRadius, height, sin * topRadius);
        }

        for (var i = 0; i < sides; i++)
        {
            var next = (i + 1) % sides;
            // Points away from the axis and a little up; only its side of the triangle matters,
            // not its length.
            var outwards = (low[i] + low[next]) / 2 - foot + new Vector3(0, radius * 0.2f, 0);
            var side = tint * (1 + Random(-0.06f, 0.06f));
            Add(low[i], high[i], low[next], outwards, side, sway);
            // With no top radius the high corners all meet in the tip, so a second triangle would
            // have no area and there is no lid to close.
            if (topRadius <= 0)
                continue;
            Add(high[i], high[next], low[next], outwards, side, sway);
            Add(high[i], high[next], foot + new Vector3(0, height, 0), Vector3.UnitY, tint * 1.08f, sway);
        }
    }

    /// <summary>A block on its foot.</summary>
    /// <param name="size">Width, height and depth.</param>
    public void AddBox(Vector3 foot, Vector3 size, float turn, Vector3 tint)
    {
        // The seed doesn't matter, as nothing is drawn from this body.
        var box = new Solid(0);
        var (x, z) = (size.X / 2, size.Z / 2);
        ReadOnlySpan<Vector3> low = [new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z)];
        var up = new Vector3(0, size.Y, 0);
        for (var i = 0; i < 4; i++)
        {
            // The sum of two neighbouring low corners points straight out of the wall between
            // them, as with (-x, 0, -z) and (-x, 0, z), which give -X. No underside is made.
            var (a, b) = (low[i], low[(i + 1) % 4]);
            box.Add(a, a + up, b, a + b, tint);
            box.Add(a + up, b + up, b, a + b, tint);
        }

        box.Add(low[0] + up, low[1] + up, low[2] + up, up, tint);
        box.Add(low[0] + up, low[2] + up, low[3] + up, up, tint);
        Add(box, foot, turn);
    }

    /// <summary>A roof with its ridge along the longer side.</summary>
    public void AddRoof(Vector3 foot, Vector3 size, float turn, Vector3 tint)
    {
        var roof = new Solid(0);
        var (x, z) = (size.X / 2, size.Z / 2);
        // The ends of the ridge, which runs along X whatever the size; pass the longer side as
        // size.X and use the turn to point it elsewhere.
        var (left, right) = (new Vector3(-x, size.Y, 0), new Vector3(x, size.Y, 0));
        foreach (var side in (ReadOnlySpan<float>)[-z, z])
        {
            var outwards = new Vector3(0, 1, side);
            roof.Add(new Vector3(-x, 0, side), left, new Vector3(x, 0, side), outwards, tint);
            roof.Add(left, right, new Vector3(x, 0, side), outwards, tint);
        }

        roof.Add(new Vector3(-x, 0, -z), left, new Vector3(-x, 0, z), -Vector3.UnitX, tint * 0.9f);
        roof.Add(new Vector3(x, 0, -z), right, new Vector3(x, 0, z), Vector3.UnitX, tint * 0.9f);
        Add(roof, foot, turn);
    }

    /// <summary>The corners of a regular body with twenty faces.</summary>
    private static Vector3[] MakeBallCorners()
    {
        // Close to the golden ratio, which makes all edges equally long. Normalizing then puts the
        // corners at distance 1, so that radii are true sizes.
        const float t = 1.618f;
        Vector3[] corners =
        [
            new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
            new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1),
        ];
        return Array.ConvertAll(corners, Vector3.Normalize);
    }
}
