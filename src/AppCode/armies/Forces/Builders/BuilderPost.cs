namespace GameEngine.CharaSLG;

/// <summary>A position where a builder works.</summary>
/// <param name="Point">The position in the army's local space.</param>
/// <param name="Face">The direction in degrees, relative to the army's.</param>
/// <param name="Clip">The clip that the builder plays there.</param>
internal readonly record struct BuilderPost(Vector3 Point, float Face, string Clip);
