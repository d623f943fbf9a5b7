namespace Game.Extend.Effect;

/// <summary>Marks what counts from its creation on: a copy that has it can't serve a second effect.</summary>
internal interface IRunsOnce;
