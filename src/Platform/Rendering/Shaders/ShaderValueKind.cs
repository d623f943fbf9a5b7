/*
 * Gives each property directive its kind; ShaderFile matches the directive's word to a member's
 * name, ignoring case.
 */
namespace Platform;

internal enum ShaderValueKind
{
    Float,
    Vector,
    Matrix,
    Texture,
}
