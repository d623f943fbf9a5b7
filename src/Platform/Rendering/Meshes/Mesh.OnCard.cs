using System.Runtime.InteropServices;

namespace Platform;

public sealed partial class Mesh
{
    private bool _isOnlyOnCard;

    /// <summary>The device's own copy.</summary>
    internal IDisposable? OnCard { get; set; }

    /// <summary>Whether a file has brought the arrays, each whole, and no code has changed them or asked for them back.</summary>
    internal bool IsAsLoaded { get; set; }

    /// <summary>The mesh with its arrays, which may have to come back from the graphics card.</summary>
    private Mesh Fetched
    {
        get
        {
            if (_isOnlyOnCard)
                FetchArrays();
            return this;
        }
    }

    /// <summary>Lets the graphics card, which has just got them all, keep the only copy of the arrays.</summary>
    internal void LeaveToCard()
    {
        if (!IsAsLoaded)
            return;

        _isOnlyOnCard = true;
        _vertices.Forget();
        _normals.Forget();
        _colors.Forget();
        _tangents.Forget();
        foreach (ref var uvs in _uvs.AsSpan())
            uvs.Forget();
        _triangles.Forget();
    }

    private void FetchArrays()
    {
        (_isOnlyOnCard, IsAsLoaded) = (false, false);
        var place = 0;
        Fetch(ref _vertices, ref place);
        Fetch(ref _normals, ref place);
        Fetch(ref _colors, ref place);
        Fetch(ref _tangents, ref place);
        foreach (ref var uvs in _uvs.AsSpan())
            Fetch(ref uvs, ref place);

        var triangles = new int[_triangles.Count];
        Engine.Current.Graphics.Device.ReadTriangles(this, triangles);
        _triangles = new Values<int>(triangles, null);
    }

    /// <param name="place">Where the values lie among the card's bytes, one array behind the other.</param>
    private void Fetch<T>(ref Values<T> values, ref int place) where T : unmanaged
    {
        var array = new T[values.Count];
        var bytes = MemoryMarshal.AsBytes(array.AsSpan());
        Engine.Current.Graphics.Device.ReadVertices(this, place, bytes);
        place += bytes.Length;
        values = new Values<T>(array, null);
    }
}
