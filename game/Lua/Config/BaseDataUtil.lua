-- Guards a table of settings: nothing can be added to it by mistake. Modules that the makers' tools write call this.
function MakeConst(settings)
  return setmetatable(settings, {
    __newindex = function(_, key)
      error('these settings are constant: ' .. tostring(key), 2)
    end,
  })
end
