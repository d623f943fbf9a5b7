// The types of the platform that scripts see. Their tables stand in "Platform", with the members named as in C#.
[assembly: LuaPlatformClass(typeof(EngineObject))]
[assembly: LuaPlatformClass(typeof(SceneObject))]
[assembly: LuaPlatformClass(typeof(Component))]
[assembly: LuaPlatformClass(typeof(Transform), Passive = true)]
[assembly: LuaPlatformClass(typeof(Engine))]
[assembly: LuaPlatformClass(typeof(GameClock), Passive = true)]
[assembly: LuaPlatformClass(typeof(GameConsole))]
[assembly: LuaPlatformClass(typeof(GameRandom))]
