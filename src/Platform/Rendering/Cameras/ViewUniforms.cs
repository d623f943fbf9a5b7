using System.Runtime.InteropServices;

namespace Platform;

/// <summary>The uniforms that all shaders share while a camera is drawn. The layout matches their uniform block.</summary>
[StructLayout(LayoutKind.Sequential)]
internal struct ViewUniforms
{
    public Matrix4x4 ViewProjection;
    public Matrix4x4 InverseViewProjection;
    public Matrix4x4 View;

    /// <summary>In world space. W is the far clip distance.</summary>
    public Vector4 CameraPosition;

    /// <summary>Direction toward the sun, in world space.</summary>
    public Vector4 SunDirection;

    /// <summary>Linear color.</summary>
    public Vector4 SunLight;

    /// <summary>Linear color.</summary>
    public Vector4 AmbientLight;

    /// <summary>The fog's color in sRGB.</summary>
    public Vector4 FogColor;

    /// <summary>Start, end, density and the <see cref="FogMode"/>'s value.</summary>
    public Vector4 FogParameters;

    /// <summary>In seconds: game time, time since the scene was loaded, duration of this frame, and real time.</summary>
    public Vector4 Time;

    /// <summary>The target's width and height in pixels, and their reciprocals.</summary>
    public Vector4 ScreenSize;
}
