namespace Game.Extend.Effect;

/// <summary>Marks one-shot components. Effects that contain one can't be reused, so they aren't pooled.</summary>
internal interface INonPoolable;
