namespace LuaInterface.Binding;

/// <summary>
/// Marks components that scripts may still read after they are destroyed. On destruction, the component has to release all script
/// callbacks, since a callback that references the component would keep both alive.
/// </summary>
internal interface IReadableAfterDestroy;
