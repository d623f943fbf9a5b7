-- Merges tables of a reloaded script into the old tables that other code still references.
local LuaMerge = {}
LuaMerge.__index = LuaMerge

-- known is the set of tables that existed before the script ran; they are never merged into others. The field merged maps both the old and
-- the new table of each merged pair to the old one.
function LuaMerge.New(known)
  return setmetatable({ known = known, merged = {} }, LuaMerge)
end

local function isObject(value)
  return type(value) == 'userdata' or type(value) == 'table' and debug.getmetatable(value) ~= nil
end

-- Whether a table is a class. Existing objects have it as their metatable, so it must stay the same table for them to get new methods.
local function isClass(value)
  return type(value) == 'table' and rawget(value, '__index') ~= nil
end

-- Whether a table contains no functions. Tables in seen are skipped.
local function isData(value, seen)
  if type(value) ~= 'table' or isObject(value) then
    return false
  end
  seen = setmetatable({ [value] = true }, { __index = seen })
  for _, item in next, value do
    local isTable = type(item) == 'table' and not isObject(item) and not seen[item]
    if type(item) == 'function' or isTable and not isData(item, seen) then
      return false
    end
  end
  return true
end

-- Whether a new value is only a placeholder for what the running game has stored: nil, false, 0 or an empty table.
function LuaMerge:IsPlaceholder(old, new)
  local isEmpty = new == 0 or type(new) == 'table' and not self.known[new] and next(new) == nil
  return old ~= nil and (not new or isEmpty and type(old) == type(new))
end

-- Merges new into old. Keys missing from new are removed from pure data tables, except for objects that the game stored there.
function LuaMerge:Take(old, new)
  local isPure = isData(new, self.known)
  self.merged[old], self.merged[new] = old, old
  for key, value in next, old do
    if isPure and rawget(new, key) == nil and not isObject(value) then
      rawset(old, key, nil)
    end
  end
  for key, value in next, new do
    local present = rawget(old, key)
    if isPure or not self:IsPlaceholder(present, value) then
      rawset(old, key, self:TakeData(present, value))
    end
  end
  debug.setmetatable(old, debug.getmetatable(new))
end

-- Merges two data tables or classes. Returns the table to use from now on, or the new value if they can't be merged.
function LuaMerge:TakeData(old, new)
  local merged, known = self.merged, self.known
  local canMerge = isData(old, known) and isData(new, known) or isClass(old) and isClass(new)
  if canMerge and not (known[new] or merged[new] or merged[old]) then
    self:Take(old, new)
  end
  return merged[new] or new
end

return LuaMerge
