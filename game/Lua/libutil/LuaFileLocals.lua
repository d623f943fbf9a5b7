-- Finds the local variables of a script file through the functions that use them. Functions called several times, such as constructors,
-- create their own variables in each call, which may have the same names.
local LuaHeap = require 'libutil/LuaHeap'
local jitUtil = require 'jit.util'

local LuaFileLocals = {}

-- Prototypes of the functions defined directly inside a function or prototype.
local function definitionsIn(func)
  local definitions, index = {}, -1
  local constant = jitUtil.funck(func, index)
  while constant do
    if type(constant) == 'proto' then
      definitions[#definitions + 1] = constant
    end
    index = index - 1
    constant = jitUtil.funck(func, index)
  end
  return definitions
end

-- Adds the prototypes of all functions defined inside others to a set.
local function addNested(functions, nested)
  for _, func in ipairs(functions) do
    local definitions = definitionsIn(func)
    for _, definition in ipairs(definitions) do
      nested[definition] = true
    end
    addNested(definitions, nested)
  end
end

-- Returns the file's variables by name, each as a list of { function, upvalue index } that share it. If several variables have the same
-- name, takes the first one or none. Variables of functions nested in those in outer aren't the file's own.
local function find(functions, outer, takesFirst)
  local nested, ids, found = {}, {}, {}
  addNested(outer, nested)
  for _, func in ipairs(functions) do
    if not nested[jitUtil.funcinfo(func).proto] then
      for index, name in LuaHeap.Locals(func) do
        local id = debug.upvalueid(func, index)
        if ids[name] == nil then
          ids[name] = id
        elseif ids[name] ~= id and not takesFirst then
          ids[name] = false
        end
      end
    end
  end

  for _, func in ipairs(functions) do
    for index, name in LuaHeap.Locals(func) do
      if ids[name] == debug.upvalueid(func, index) then
        found[name] = found[name] or {}
        table.insert(found[name], { func, index })
      end
    end
  end
  return found
end

-- Makes the old functions, which other code may have kept, use the variables of the reloaded file. chunk is the function that ran the file.
function LuaFileLocals.Share(oldFunctions, newFunctions, chunk, merge)
  -- The module's own functions come first. Listeners can outlive the function that created them, and have variables with the same names.
  local oldLocals = find(oldFunctions, oldFunctions, true)
  for name, users in pairs(find(newFunctions, definitionsIn(chunk))) do
    local oldUsers = oldLocals[name]
    if oldUsers then
      local func, index = unpack(users[1])
      local _, old = debug.getupvalue(unpack(oldUsers[1]))
      local _, new = debug.getupvalue(func, index)
      debug.setupvalue(func, index, merge:IsPlaceholder(old, new) and old or merge:TakeData(old, new))
      for _, user in ipairs(oldUsers) do
        debug.upvaluejoin(user[1], user[2], func, index)
      end
    end
  end
end

return LuaFileLocals
