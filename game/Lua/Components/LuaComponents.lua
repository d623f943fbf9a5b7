-- Script components for objects in templates: the engine's component CLuaComponent names a script in this folder.
local ArgType = LuaFramework.LuaArgType

-- Components by object id, then by script name, as an object may have several.
local components = {}

local fields = { [ArgType.Int] = 'iValue', [ArgType.Float] = 'fValue', [ArgType.String] = 'sValue' }

-- Called by the engine when the object becomes active for the first time.
function AddLuaComponent(name, object, args)
  local values = {}
  for i = 1, #args do
    local arg = args[i - 1]
    values[i] = arg[fields[arg.type] or 'objValue']
  end

  local id = object.InstanceId
  components[id] = components[id] or {}
  components[id][name] = require('Components/' .. name).New(object, unpack(values, 1, #args))
end

-- Called by the engine for each event of the object. After a script reload the object may be unknown here.
function CallLuaCompFunc(name, id, event)
  local component = components[id] and components[id][name]
  if not component then
    return
  end
  if component[event] then
    component[event](component)
  end
  if event == 'OnDestroy' then
    components[id][name] = nil
    components[id] = next(components[id]) and components[id]
  end
end
