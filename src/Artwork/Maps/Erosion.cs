namespace Artwork.Maps;

/// <summary>
/// Heights that rise by the plan and are worn down by their rivers, on a coarse net of places. So valleys lead to the sea and
/// ridges part them.
/// </summary>
internal sealed class Erosion
{
    /// <summary>Squares between two places.</summary>
    public const int Step = 4;

    public const int None = -1;

    private const int Rounds = 60;
    private const float Wear = 0.35f;
    private const float LeastFall = 0.001f;

    private readonly int _side;

    /// <summary>From a place to those around it. Those that would leave the net lead to its other edge, which is sea, too.</summary>
    private readonly int[] _steps;

    private readonly float[] _rise;
    private readonly float[] _filled;
    private readonly List<int> _upwards = [];

    /// <param name="isSea">By place in squares.</param>
    /// <param name="rise">How much the ground rises at a place.</param>
    public Erosion(int size, uint seed, Func<Vector2, bool> isSea, Func<Vector2, float> rise)
    {
        _side = size / Step + 1;
        var count = _side * _side;
        _steps = [1, _side, -1, -_side, _side + 1, _side - 1, -_side - 1, 1 - _side];
        Places = new Vector2[count];
        Heights = new float[count];
        IsSea = new bool[count];
        Next = new int[count];
        Flow = new float[count];
        _rise = new float[count];
        _filled = new float[count];
        var noise = new Noise(seed);
        Parallel.For(0, count, i =>
        {
            var (x, y) = (i % _side, i / _side);
            var shift = new Vector2(noise.At(x * 7.31f, y * 5.17f), noise.At(x * 5.77f + 99, y * 7.93f));
            Places[i] = Step * (new Vector2(x, y) + 0.6f * shift);
            IsSea[i] = x == 0 || y == 0 || x == _side - 1 || y == _side - 1 || isSea(Places[i]);
            _rise[i] = rise(Places[i]);
            Heights[i] = 3 + 3 * noise.Rough(x / 9f, y / 9f, 4);
        });
        for (var round = 0; round < Rounds; round++)
        {
            FindWays();
            WearDown();
        }

        FindWays();
    }

    /// <summary>In squares.</summary>
    public Vector2[] Places { get; }

    public float[] Heights { get; }

    public bool[] IsSea { get; }

    /// <summary>Where the water of each place runs to; none from the sea.</summary>
    public int[] Next { get; }

    /// <summary>The number of places whose water comes through.</summary>
    public float[] Flow { get; }

    /// <summary>All land, each place after the one that its water runs to.</summary>
    public IReadOnlyList<int> Upwards => _upwards;

    /// <summary>The height at any place.</summary>
    public float At(Vector2 place)
    {
        var at = Vector2.Clamp(place / Step, Vector2.Zero, new Vector2(_side - 1.001f));
        var (x, y) = ((int)at.X, (int)at.Y);
        var i = y * _side + x;
        return float.Lerp(
            float.Lerp(Heights[i], Heights[i + 1], at.X - x),
            float.Lerp(Heights[i + _side], Heights[i + _side + 1], at.X - x), at.Y - y);
    }

    /// <summary>Floods the land from the sea, so that hollows find their way out, and lets all water run down.</summary>
    private void FindWays()
    {
        var shore = new PriorityQueue<int, float>();
        Array.Fill(Next, None);
        _upwards.Clear();
        for (var i = 0; i < Heights.Length; i++)
        {
            _filled[i] = IsSea[i] ? 0 : float.MaxValue;
            if (IsSea[i])
                shore.Enqueue(i, 0);
        }

        while (shore.TryDequeue(out var i, out _))
        {
            if (!IsSea[i])
                _upwards.Add(i);
            foreach (var step in _steps)
            {
                var other = i + step;
                if ((uint)other >= (uint)_filled.Length || _filled[other] != float.MaxValue)
                    continue;

                _filled[other] = Math.Max(Heights[other], _filled[i] + LeastFall);
                shore.Enqueue(other, _filled[other]);
            }
        }

        Array.Fill(Flow, 1);
        for (var k = _upwards.Count - 1; k >= 0; k--)
        {
            var i = _upwards[k];
            var steepest = 0f;
            foreach (var step in _steps)
            {
                var other = i + step;
                var fall = (_filled[i] - _filled[other]) / Vector2.Distance(Places[i], Places[other]);
                if (fall > steepest)
                    (steepest, Next[i]) = (fall, other);
            }

            Flow[Next[i]] += Flow[i];
        }
    }

    private void WearDown()
    {
        foreach (var i in _upwards)
        {
            var wear = Wear * MathF.Sqrt(Flow[i]) * Step / Vector2.Distance(Places[i], Places[Next[i]]);
            Heights[i] = (Heights[i] + _rise[i] + wear * Heights[Next[i]]) / (1 + wear);
        }
    }
}
