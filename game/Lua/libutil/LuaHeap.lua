-- Enumerates the tables and functions that scripts hold.
local LuaHeap = {}

-- Iterates over a function's upvalues: index, name, value.
function LuaHeap.Locals(func)
  local number = 0
  return function()
    number = number + 1
    local name, value = debug.getupvalue(func, number)
    if name then
      return number, name, value
    end
  end
end

-- Returns a list of everything reachable from first or the registry, in breadth-first order, and a set with the same content.
function LuaHeap.All(first)
  local all, known = {}, {}
  local function add(value)
    if (type(value) == 'table' or type(value) == 'function') and not known[value] then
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
