-- A nameplate over an object on the map: an icon and a bar, such as the kind and the strength of an army.
local LoadGoItem = GameEngine.ResNS.LoadGoItem
local resources = GameEngine.ResNS.ResManager.Instance
local followers = GameEngine.GameUse.UIFollowTargetMgr.instance

local Nameplate = {}
Nameplate.__index = Nameplate

local TEMPLATE = 'UI/Module/Army/Banner.assetbundle'
local HEIGHT = 6                                -- world units above the object
local OWN = 0
local SHIFT = 0.3                               -- fraction of the nameplate's width
local RAISE = 1.15                              -- fraction of the nameplate's height, so that it doesn't cover the last row of an army

-- Plate colors by the team color of the figures. Enemies and allies also differ in brightness, for color-blind players.
local PLATES = { [OWN] = Color(0.2, 0.37, 0.72), Color(0.55, 0.08, 0.06), Color(0.36, 0.64, 0.38) }

-- The parent of all nameplates. It is hidden while another scene replaces the map.
local layer = Platform.SceneObject.Find 'UIRoot/Canvas/MiddleLayer'

-- team is the team color, by default the player's. If a model is given, the nameplate appears once that bundle is loaded.
function Nameplate.New(object, icon, team, height, model)
  local nameplate = setmetatable({ value = 1, side = 0, isLoaded = false }, Nameplate)
  local function endLoading()
    nameplate.isLoaded = true
  end
  nameplate.template = LoadGoItem.New(TEMPLATE, function(copy)
    endLoading()                                -- first, in case the rest fails
    copy.Transform:SetParent(layer.Transform, false)
    copy.Transform:Find('Icon').SceneObject:GetComponent(Platform.Image).Sprite = USpriteMgr.Instance:GetSprite('Global_Battle', icon)
    nameplate.plate = copy.Transform:Find('Plate').SceneObject
    nameplate.plate:GetComponent(Platform.Image).Color = PLATES[team or OWN]
    nameplate.bar = copy.Transform:Find('Strength').SceneObject:GetComponent(Platform.Slider)
    nameplate.rect = copy.Transform
    nameplate:SetValue(nameplate.value)
    nameplate:Shift(nameplate.side)
    followers:BindWorldObj(copy, object, Vector3(0, height or HEIGHT, 0), false)
  end, endLoading)
  if model then
    resources:LoadRes(model, function()
      resources:ReleaseResRef(model)
      nameplate.template:StartLoad(false)
    end)
  else
    nameplate.template:StartLoad(false)
  end
  return nameplate
end

-- Whether loading has ended, also if it has failed: armies and the start of the game wait for it.
function Nameplate:IsLoaded()
  return self.isLoaded
end

-- Whether the pointer is over the nameplate.
function Nameplate:IsHovered()
  return self.plate ~= nil and UGUITools.ContainMousePoint(self.plate, followers:GetUICamera())
end

function Nameplate:SetValue(value)
  self.value = value
  if self.bar then
    self.bar.Value = value
  end
end

-- Shifts the nameplate so that those of two fighting armies don't overlap: -1 to the left, 1 to the right, 0 back. In fights it isn't
-- raised, or it would cover an enemy behind the army.
function Nameplate:Shift(side)
  self.side = side
  if self.rect then
    self.rect.Pivot = Vector2(0.5 - side * SHIFT, side == 0 and 0.5 - RAISE or 0.5)
  end
end

function Nameplate:Remove()
  self.template:Dispose()
end

-- Shows or hides all nameplates, and the lines of marching armies.
function Nameplate.ShowAll(areShown)
  layer:SetActive(areShown)
  MarchPathLineHelper.instance:SetSolidLineRootActive(areShown)
end

return Nameplate
