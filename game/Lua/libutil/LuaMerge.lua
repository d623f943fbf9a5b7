-- Brings the tables that a changed script has made into those that others hold.
local LuaMerge = {}
LuaMerge.__index = LuaMerge

-- known holds all tables from before the script ran; these are never taken apart.
function LuaMerge.New(known)
  return setmetatable({ known = known, kept = {} }, LuaMerge)
end

local function isObject(value)
  return type(value) == 'userdata' or type(value) == 'table' and getmetatable(value) ~= nil
end

-- Whether a table holds no functions. What is in seen is not looked into.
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

-- Whether a script leaves it to the running game to fill a value.
function LuaMerge:IsUnfilled(value)
  return not value or value == 0 or type(value) == 'table' and not self.known[value] and next(value) == nil
end

-- The table that stays in a new one's place, or the value itself.
function LuaMerge:Kept(value)
  return value ~= nil and self.kept[value] or value
end

-- Entries that are gone from data go in the old table, too; objects that the game has put there stay.
function LuaMerge:Take(old, new)
  local isPure = isData(new, self.known)
  self.kept[old], self.kept[new] = old, old
  for key, value in next, old do
    if isPure and rawget(new, key) == nil and not isObject(value) then
      rawset(old, key, nil)
    end
  end
  for key, value in next, new do
    local present = rawget(old, key)
    if isPure or present == nil or not self:IsUnfilled(value) then
      rawset(old, key, self:TakeData(present, value))
    end
  end
  debug.setmetatable(old, self:Kept(getmetatable(new)))
end

-- Returns what holds the new value from now on: the old table where both are data.
function LuaMerge:TakeData(old, new)
  local kept, known = self.kept, self.known
  if isData(old, known) and isData(new, known) and not (known[new] or kept[new] or kept[old]) then
    self:Take(old, new)
  end
  return self:Kept(new)
end

return LuaMerge
