/// <summary>A march that is to be drawn while it is in view.</summary>
/// <param name="startRCIndex">The cell where it began.</param>
/// <param name="colorType">See <see cref="MarchPathLineHelper.GetColor"/>.</param>
internal readonly record struct SolidLine(int startRCIndex, int endRCIndex, int colorType);
