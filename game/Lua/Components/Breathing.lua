-- Pulses the scale of an object to attract attention. The argument is the amplitude, such as 0.04.
local Breathing = {}
Breathing.__index = Breathing

local SPEED = 4

function Breathing.New(object, strength)
  return setmetatable({ transform = object.Transform, strength = strength, time = 0 }, Breathing)
end

function Breathing:OnEnable()
  Frame.Update:Add(self.Step, self)
end

function Breathing:OnDisable()
  Frame.Update:Remove(self.Step, self)
end

function Breathing:Step(_, seconds)
  self.time = self.time + seconds
  local scale = 1 + self.strength * math.sin(self.time * SPEED)
  self.transform.LocalScale = Vector3(scale, scale, 1)
end

return Breathing
