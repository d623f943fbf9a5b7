-- Camera flights between two positions on the map.
local Motion = require 'UI/Motion'

local CameraUtils = GameEngine.Utils.CameraUtils

local Flight = {}

local MAX_DISTANCE, SECONDS = 300, 0.9          -- for longer distances the camera jumps

-- Flies from the current camera position to the one that aim() sets.
function Flight.Start(aim)
  local camera = CameraUtils.GetCurCamera()
  local eye = camera.Transform
  local position, rotation, fieldOfView = eye.Position, eye.EulerAngles, camera.FieldOfView
  aim()
  if Vector3.Distance(position, eye.Position) < MAX_DISTANCE then
    Motion.Start('flight', SECONDS, function(t)
      aim()
      eye.Position, eye.EulerAngles = Vector3.Lerp(position, eye.Position, t), Vector3.Lerp(rotation, eye.EulerAngles, t)
      camera.FieldOfView = fieldOfView + (camera.FieldOfView - fieldOfView) * t
    end)
  end
end

function Flight.Stop()
  Motion.Stop 'flight'
end

return Flight
