namespace Plugins.Base;

/// <summary>Runs coroutines until it is destroyed.</summary>
public sealed class CoroutineCore : Component;
