namespace LuaInterface.Binding;

/// <summary>
/// Marks components whose members scripts may still read after their destruction. These components must
/// release all callbacks when they are destroyed.
/// </summary>
internal interface IReadableAfterDestroy;
