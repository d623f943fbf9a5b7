using System.Runtime.InteropServices;

namespace Platform;

/// <summary>What all shaders see while one camera draws; laid out as their common block.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ViewValues
{
    public Matrix4x4 ViewProjection;
    public Matrix4x4 InverseViewProjection;
    public Matrix4x4 View;

    /// <summary>In the world; w is the far clip distance.</summary>
    public Vector4 CameraPosition;

    /// <summary>Towards the sun, in the world.</summary>
    public Vector4 SunDirection;

    /// <summary>In linear light, as the two after it.</summary>
    public Vector4 SunLight;
    public Vector4 AmbientLight;
    public Vector4 FogLight;

    /// <summary>The fog as the eye sees it.</summary>
    public Vector4 FogColor;

    /// <summary>Start, end, density and the number of the <see cref="FogMode"/>.</summary>
    public Vector4 Fog;

    /// <summary>Game seconds, those since the scene was loaded, those of this frame, and real seconds.</summary>
    public Vector4 Time;

    /// <summary>Width and height of the target in pixels, and one by each.</summary>
    public Vector4 Screen;
}
