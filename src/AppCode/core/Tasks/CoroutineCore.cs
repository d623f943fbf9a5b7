namespace Plugins.Base;

/// <summary>Carries tasks; they end with it.</summary>
public sealed class CoroutineCore : Component;
