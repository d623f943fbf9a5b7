namespace Artwork;

/// <summary>
/// Takes triangles out of a surface where they are missed least: again and again it pulls one corner onto a neighbour. Corners don't
/// move, as they hang on bones; what is lost is judged at several moments of the figure's clips.
/// </summary>
internal sealed class Coarsening
{
    /// <summary>A triangle may turn by less than 80 degrees.</summary>
    private const float LeastCosine = 0.2f;

    private const float VolumeShare = 2;

    private readonly IReadOnlyList<Vector3[]> _moments;
    private readonly List<int[]> _faces;
    private readonly List<int[]>[] _facesOf;

    /// <param name="triangles">Three corners each.</param>
    /// <param name="moments">The places of all corners, once for each moment.</param>
    public Coarsening(IReadOnlyList<int> triangles, IReadOnlyList<Vector3[]> moments)
    {
        _moments = moments;
        _faces = [.. triangles.Chunk(3)];
        _facesOf = [.. moments[0].Select((_, corner) => _faces.FindAll(face => face.Contains(corner)))];
    }

    /// <param name="count">How many triangles may stay.</param>
    public IReadOnlyList<int> Run(int count)
    {
        while (_faces.Count > count && FindPull() is var (corner, target))
            Pull(corner, target);
        return [.. _faces.SelectMany(static face => face)];
    }

    private (int Corner, int Target)? FindPull()
    {
        var (best, least) = (((int, int)?)null, float.PositiveInfinity);
        foreach (var face in _faces)
        {
            for (var i = 0; i < 6; i++)
            {
                var (corner, target) = (face[i % 3], face[(i + 1 + i / 3) % 3]);
                var loss = LossOf(corner, target);
                if (loss < least)
                    (best, least) = ((corner, target), loss);
            }
        }

        return best;
    }

    /// <summary>
    /// How much area goes, since even a thin shaft is seen by its length, and how much volume. Infinite when a triangle would turn over.
    /// </summary>
    private float LossOf(int corner, int target)
    {
        var loss = 0f;
        foreach (var places in _moments)
        {
            var (area, volume) = (0f, 0f);
            foreach (var face in _facesOf[corner])
            {
                var (before, after) = (NormalOf(face, places), NormalOf(Pulled(face, corner, target), places));
                if (!face.Contains(target) && Vector3.Dot(before, after) <= LeastCosine * before.Length() * after.Length())
                    return float.PositiveInfinity;

                area += after.Length() - before.Length();
                volume += Vector3.Dot(after, places[target]) - Vector3.Dot(before, places[corner]);
            }

            loss += MathF.Abs(area) + VolumeShare * MathF.Abs(volume);
        }

        return loss;
    }

    private void Pull(int corner, int target)
    {
        foreach (var face in _facesOf[corner])
        {
            if (face.Contains(target))
            {
                _faces.Remove(face);
                foreach (var other in face.Where(other => other != corner))
                    _facesOf[other].Remove(face);
            }
            else
            {
                face[Array.IndexOf(face, corner)] = target;
                _facesOf[target].Add(face);
            }
        }

        _facesOf[corner].Clear();
    }

    private static int[] Pulled(int[] face, int corner, int target) => Array.ConvertAll(face, other => other == corner ? target : other);

    /// <summary>As long as twice the triangle's area.</summary>
    private static Vector3 NormalOf(int[] face, Vector3[] places) =>
        Vector3.Cross(places[face[1]] - places[face[0]], places[face[2]] - places[face[0]]);
}
