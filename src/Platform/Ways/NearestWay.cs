namespace Platform;

/// <summary>Looks for the place to walk on that lies nearest to a point.</summary>
internal struct NearestWay(Vector3 point, float maximumDistance, int areaMask) : IBoxSearch
{
    private WayGround _searched = null!;
    private WayPieces _pieces = null!;
    private int[] _firstPiece = null!;

    /// <summary>None until something is found.</summary>
    public WayGround? Ground { get; private set; }

    public int Piece { get; private set; }

    public Vector3 Place { get; private set; }

    public float Reach { get; private set; } = maximumDistance;

    public readonly float DistanceTo(Vector3 min, Vector3 max) => Vector3.Distance(point, Vector3.Clamp(point, min, max));

    /// <summary>Turns to another ground.</summary>
    /// <param name="firstPiece">The first piece of each numbered box, and the end of the last one's.</param>
    public void Enter(WayGround ground, WayPieces pieces, int[] firstPiece) =>
        (_searched, _pieces, _firstPiece) = (ground, pieces, firstPiece);

    public void Visit(int item)
    {
        for (var piece = _firstPiece[item]; piece < _firstPiece[item + 1]; piece++)
        {
            if ((_pieces.All[piece].AreaBit & areaMask) == 0)
                continue;

            var place = _pieces.Nearest(piece, point);
            var distance = Vector3.Distance(point, place);
            if (distance < Reach || Ground == null && distance <= Reach)
                (Ground, Piece, Place, Reach) = (_searched, piece, place, distance);
        }
    }
}
