-- The camera's flight from one place of the land to another.
local Motion = require 'UI/Motion'

local CameraUtils = GameEngine.Utils.CameraUtils

local Flight = {}

local FAR, SECONDS = 300, 0.9                   -- the camera flies to what is nearer than this

-- Goes from where the camera is to where aim places it. What is far away is shown at once.
function Flight.Start(aim)
  local lens = CameraUtils.GetCurCamera()
  local eye = lens.Transform
  local place, turn, view = eye.Position, eye.EulerAngles, lens.FieldOfView
  aim()
  if Vector3.Distance(place, eye.Position) < FAR then
    Motion.Start('flight', SECONDS, function(t)
      aim()
      eye.Position, eye.EulerAngles = Vector3.Lerp(place, eye.Position, t), Vector3.Lerp(turn, eye.EulerAngles, t)
      lens.FieldOfView = view + (lens.FieldOfView - view) * t
    end)
  end
end

function Flight.Stop()
  Motion.Stop 'flight'
end

return Flight
