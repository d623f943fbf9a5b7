/// <summary>A march whose line is drawn while it is in view.</summary>
/// <param name="startRCIndex">The cell where the march started.</param>
/// <param name="colorType">See <see cref="MarchPathLineHelper.GetColor"/>.</param>
internal readonly record struct SolidLine(int startRCIndex, int endRCIndex, int colorType);
