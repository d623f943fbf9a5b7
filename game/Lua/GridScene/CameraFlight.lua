-- Camera flights between two positions on the map.
local Tween = require 'UI/Tween'

local CameraUtils = GameEngine.Utils.CameraUtils

local CameraFlight = {}

local MAX_DISTANCE, SECONDS = 300, 0.9          -- for longer distances the camera jumps

-- Flies from the current camera position to the one that aim() sets.
function CameraFlight.Start(aim)
  local camera = CameraUtils.GetCurCamera()
  local transform = camera.Transform
  local position, rotation, fieldOfView = transform.Position, transform.EulerAngles, camera.FieldOfView
  aim()
  if Vector3.Distance(position, transform.Position) < MAX_DISTANCE then
    Tween.Start('flight', SECONDS, function(t)
      aim()
      transform.Position = Vector3.Lerp(position, transform.Position, t)
      transform.EulerAngles = Vector3.Lerp(rotation, transform.EulerAngles, t)
      camera.FieldOfView = fieldOfView + (camera.FieldOfView - fieldOfView) * t
    end)
  end
end

function CameraFlight.Stop()
  Tween.Stop 'flight'
end

return CameraFlight
