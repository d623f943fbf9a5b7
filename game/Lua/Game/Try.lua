-- Try(func, ...) calls a function that may fail. An error is logged, and the caller continues. Returns whether the function succeeded, and
-- its results. The function may wait if the caller is a thread.
local function finish(isOk, ...)
  if not isOk then
    local message = ...
    Thread.Start(function() error(message, 0) end)          -- logs the error
  end
  return isOk, ...
end

return function(func, ...)
  return finish(xpcall(func, debug.traceback, ...))
end
