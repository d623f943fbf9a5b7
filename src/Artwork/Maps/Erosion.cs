namespace Artwork.Maps;

/// <summary>Simulates a landscape on a coarse grid: the ground rises according to the plan, and rivers erode it.</summary>
/// <remarks>As a result all valleys lead to the sea, with ridges between them.</remarks>
internal sealed class Erosion
{
    /// <summary>Map squares between two grid points.</summary>
    public const int Step = 4;

    public const int None = -1;

    private const int Rounds = 60;
    private const float ErosionRate = 0.35f;
    private const float MinSlope = 0.001f;

    private readonly int _side;

    /// <summary>
    /// Index offsets from a grid point to its neighbors. At the edge of the grid they lead to the opposite edge, which is also sea.
    /// </summary>
    private readonly int[] _neighborOffsets;

    private readonly float[] _uplift;
    private readonly float[] _filledHeights;
    private readonly List<int> _upstreamOrder = [];

    /// <param name="isSea">Whether there is sea at a position in map squares.</param>
    /// <param name="rise">How fast the ground rises at a position.</param>
    public Erosion(int size, uint seed, Func<Vector2, bool> isSea, Func<Vector2, float> rise)
    {
        _side = size / Step + 1;
        var count = _side * _side;
        _neighborOffsets = [1, _side, -1, -_side, _side + 1, _side - 1, -_side - 1, 1 - _side];
        Positions = new Vector2[count];
        Heights = new float[count];
        IsSea = new bool[count];
        Downstream = new int[count];
        Flow = new float[count];
        _uplift = new float[count];
        _filledHeights = new float[count];
        var noise = new Noise(seed);
        Parallel.For(0, count, i =>
        {
            var (x, y) = (i % _side, i / _side);
            var shift = new Vector2(noise.At(x * 7.31f, y * 5.17f), noise.At(x * 5.77f + 99, y * 7.93f));
            Positions[i] = Step * (new Vector2(x, y) + 0.6f * shift);
            IsSea[i] = x == 0 || y == 0 || x == _side - 1 || y == _side - 1 || isSea(Positions[i]);
            _uplift[i] = rise(Positions[i]);
            Heights[i] = 3 + 3 * noise.Fractal(x / 9f, y / 9f, 4);
        });
        for (var round = 0; round < Rounds; round++)
        {
            FindDrainage();
            Erode();
        }

        FindDrainage();
    }

    /// <summary>Positions of the grid points in map squares.</summary>
    public Vector2[] Positions { get; }

    public float[] Heights { get; }

    public bool[] IsSea { get; }

    /// <summary>The grid point that receives each point's water, or <see cref="None"/> for the sea.</summary>
    public int[] Downstream { get; }

    /// <summary>The number of grid points whose water flows through each point.</summary>
    public float[] Flow { get; }

    /// <summary>All grid points on land. Each one comes after the point that receives its water.</summary>
    public IReadOnlyList<int> UpstreamOrder => _upstreamOrder;

    /// <summary>The interpolated height at a position in map squares.</summary>
    public float HeightAt(Vector2 position)
    {
        var at = Vector2.Clamp(position / Step, Vector2.Zero, new Vector2(_side - 1.001f));
        var (x, y) = ((int)at.X, (int)at.Y);
        var i = y * _side + x;
        return float.Lerp(
            float.Lerp(Heights[i], Heights[i + 1], at.X - x),
            float.Lerp(Heights[i + _side], Heights[i + _side + 1], at.X - x), at.Y - y);
    }

    /// <summary>
    /// Calculates drainage: floods the land from the sea so that water finds its way out of hollows, and then adds up the flow.
    /// </summary>
    private void FindDrainage()
    {
        var shore = new PriorityQueue<int, float>();
        Array.Fill(Downstream, None);
        _upstreamOrder.Clear();
        for (var i = 0; i < Heights.Length; i++)
        {
            _filledHeights[i] = IsSea[i] ? 0 : float.MaxValue;
            if (IsSea[i])
                shore.Enqueue(i, 0);
        }

        while (shore.TryDequeue(out var i, out _))
        {
            if (!IsSea[i])
                _upstreamOrder.Add(i);
            foreach (var step in _neighborOffsets)
            {
                var other = i + step;
                if ((uint)other >= (uint)_filledHeights.Length || _filledHeights[other] != float.MaxValue)
                    continue;

                _filledHeights[other] = Math.Max(Heights[other], _filledHeights[i] + MinSlope);
                shore.Enqueue(other, _filledHeights[other]);
            }
        }

        Array.Fill(Flow, 1);
        for (var k = _upstreamOrder.Count - 1; k >= 0; k--)
        {
            var i = _upstreamOrder[k];
            var steepest = 0f;
            foreach (var step in _neighborOffsets)
            {
                var other = i + step;
                var fall = (_filledHeights[i] - _filledHeights[other]) / Vector2.Distance(Positions[i], Positions[other]);
                if (fall > steepest)
                    (steepest, Downstream[i]) = (fall, other);
            }

            Flow[Downstream[i]] += Flow[i];
        }
    }

    private void Erode()
    {
        foreach (var i in _upstreamOrder)
        {
            var wear = ErosionRate * MathF.Sqrt(Flow[i]) * Step / Vector2.Distance(Positions[i], Positions[Downstream[i]]);
            Heights[i] = (Heights[i] + _uplift[i] + wear * Heights[Downstream[i]]) / (1 + wear);
        }
    }
}
