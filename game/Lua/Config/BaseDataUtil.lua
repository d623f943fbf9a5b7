-- Makes a settings table reject new keys. Called by scripts that the map designers' tools generate.
function MakeConst(settings)
  return setmetatable(settings, {
    __newindex = function(_, key)
      error('these settings are constant: ' .. tostring(key), 2)
    end,
  })
end
