namespace GameEngine.CharaSLG;

/// <summary>A place where a builder works.</summary>
/// <param name="Point">In the army's own frame.</param>
/// <param name="Face">Degrees from the army's direction.</param>
/// <param name="Clip">What he does there.</param>
internal readonly record struct BuilderPost(Vector3 Point, float Face, string Clip);
