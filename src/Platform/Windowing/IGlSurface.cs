namespace Platform;

/// <summary>A window with an OpenGL context that is current on the main thread.</summary>
internal interface IGlSurface
{
    /// <summary>Returns the address of an OpenGL function, or 0.</summary>
    nint GetFunction(string name);
}
