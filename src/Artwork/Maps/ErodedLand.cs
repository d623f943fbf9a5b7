namespace Artwork.Maps;

/// <summary>Simulates a landscape on a coarse grid: the ground rises, and rivers erode it.</summary>
/// <remarks>As a result all valleys lead to the sea, with ridges between them.</remarks>
internal sealed class ErodedLand
{
    /// <summary>The distance between two grid points in map squares.</summary>
    public const int GridSpacing = 4;

    public const int None = -1;

    private const int IterationCount = 60;
    private const float ErosionRate = 0.35f;
    private const float MinSlope = 0.001f;

    private readonly int _pointsPerSide;

    /// <summary>
    /// Index offsets from a grid point to its neighbors. At the edge of the grid they lead to the opposite edge, which is also sea.
    /// </summary>
    private readonly int[] _neighborOffsets;

    private readonly float[] _uplift;
    private readonly float[] _filledHeights;
    private readonly List<int> _upstreamOrder = [];

    /// <param name="isSea">Whether there is sea at a position in map squares.</param>
    /// <param name="getUplift">How fast the ground rises at a position.</param>
    public ErodedLand(int size, uint seed, Func<Vector2, bool> isSea, Func<Vector2, float> getUplift)
    {
        _pointsPerSide = size / GridSpacing + 1;
        var count = _pointsPerSide * _pointsPerSide;
        _neighborOffsets =
            [1, _pointsPerSide, -1, -_pointsPerSide, _pointsPerSide + 1, _pointsPerSide - 1, -_pointsPerSide - 1, 1 - _pointsPerSide];
        Positions = new Vector2[count];
        Heights = new float[count];
        IsSea = new bool[count];
        DownstreamIndices = new int[count];
        Flow = new float[count];
        _uplift = new float[count];
        _filledHeights = new float[count];
        var noise = new Noise(seed);
        Parallel.For(0, count, i =>
        {
            var (x, y) = (i % _pointsPerSide, i / _pointsPerSide);
            var shift = new Vector2(noise.Sample(x * 7.31f, y * 5.17f), noise.Sample(x * 5.77f + 99, y * 7.93f));
            Positions[i] = GridSpacing * (new Vector2(x, y) + 0.6f * shift);
            IsSea[i] = x == 0 || y == 0 || x == _pointsPerSide - 1 || y == _pointsPerSide - 1 || isSea(Positions[i]);
            _uplift[i] = getUplift(Positions[i]);
            Heights[i] = 3 + 3 * noise.SampleFractal(x / 9f, y / 9f, 4);
        });
        for (var round = 0; round < IterationCount; round++)
        {
            CalculateDrainage();
            Erode();
        }

        CalculateDrainage();
    }

    /// <summary>Positions of the grid points in map squares.</summary>
    public Vector2[] Positions { get; }

    public float[] Heights { get; }

    public bool[] IsSea { get; }

    /// <summary>The grid point that receives each point's water, or <see cref="None"/> for the sea.</summary>
    public int[] DownstreamIndices { get; }

    /// <summary>The number of grid points whose water flows through each point.</summary>
    public float[] Flow { get; }

    /// <summary>All grid points on land. Each one comes after the point that receives its water.</summary>
    public IReadOnlyList<int> UpstreamOrder => _upstreamOrder;

    /// <summary>The interpolated height at a position in map squares.</summary>
    public float GetHeight(Vector2 position)
    {
        var at = Vector2.Clamp(position / GridSpacing, Vector2.Zero, new Vector2(_pointsPerSide - 1.001f));
        var (x, y) = ((int)at.X, (int)at.Y);
        var i = y * _pointsPerSide + x;
        return float.Lerp(
            float.Lerp(Heights[i], Heights[i + 1], at.X - x),
            float.Lerp(Heights[i + _pointsPerSide], Heights[i + _pointsPerSide + 1], at.X - x), at.Y - y);
    }

    /// <summary>
    /// Floods the land from the sea so that water finds its way out of hollows, and then adds up the flow.
    /// </summary>
    private void CalculateDrainage()
    {
        var shore = new PriorityQueue<int, float>();
        Array.Fill(DownstreamIndices, None);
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
                    (steepest, DownstreamIndices[i]) = (fall, other);
            }

            Flow[DownstreamIndices[i]] += Flow[i];
        }
    }

    private void Erode()
    {
        foreach (var i in _upstreamOrder)
        {
            var wear = ErosionRate * MathF.Sqrt(Flow[i]) * GridSpacing / Vector2.Distance(Positions[i], Positions[DownstreamIndices[i]]);
            Heights[i] = (Heights[i] + _uplift[i] + wear * Heights[DownstreamIndices[i]]) / (1 + wear);
        }
    }
}
