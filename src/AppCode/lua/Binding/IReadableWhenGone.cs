namespace LuaInterface.Binding;

/// <summary>Marks components that scripts may still ask when they are gone. By then they hold no callback.</summary>
internal interface IReadableWhenGone;
