-- Pulses the scale of an object to attract attention. The argument is the amplitude, such as 0.04.
local Breathing = {}
Breathing.__index = Breathing

local SPEED = 4

function Breathing.New(object, strength)
  local transform = object.Transform
  return setmetatable({ transform = transform, scale = transform.LocalScale, strength = strength, time = 0 }, Breathing)
end

function Breathing:OnEnable()
  Frame.Update:Add(self.Step, self)
end

function Breathing:OnDisable()
  Frame.Update:Remove(self.Step, self)
end

function Breathing:Step(_, seconds)
  self.time = self.time + seconds
  self.transform.LocalScale = self.scale * (1 + self.strength * math.sin(self.time * SPEED))
end

return Breathing
