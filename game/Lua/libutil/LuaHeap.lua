-- Enumerates the tables, functions and coroutines that scripts hold.
local LuaHeap = {}

-- Iterates over a function's upvalues: index, name, value.
function LuaHeap.Locals(func)
  local index = 0
  return function()
    index = index + 1
    local name, value = debug.getupvalue(func, index)
    if name then
      return index, name, value
    end
  end
end

-- Calls visit with each function on a coroutine's stack and with its local variables. A coroutine that hasn't started has none yet.
local function visitStack(thread, visit)
  local level, frame = 0, debug.getinfo(thread, 0, 'f')
  while frame do
    visit(frame.func)
    local number, name, value = 1, debug.getlocal(thread, level, 1)
    while name do
      visit(value)
      number = number + 1
      name, value = debug.getlocal(thread, level, number)
    end
    level = level + 1
    frame = debug.getinfo(thread, level, 'f')
  end
end

-- Returns a list of everything reachable from first or the registry, in breadth-first order, and a set with the same content.
function LuaHeap.All(first)
  local all, known = {}, {}
  local function add(value)
    local kind = type(value)
    if (kind == 'table' or kind == 'function' or kind == 'thread') and not known[value] then
      known[value] = true
      all[#all + 1] = value
    end
  end

  add(first)
  add(debug.getregistry())
  local i = 1
  while all[i] do
    if type(all[i]) == 'function' then
      for _, _, value in LuaHeap.Locals(all[i]) do
        add(value)
      end
    elseif type(all[i]) == 'thread' then
      -- Skip the running coroutine, since it may be executing this function, whose lists change.
      if coroutine.status(all[i]) == 'suspended' then
        visitStack(all[i], add)
      end
    else
      add(debug.getmetatable(all[i]))
      for key, value in next, all[i] do
        add(key)
        add(value)
      end
    end
    i = i + 1
  end
  return all, known
end

return LuaHeap
