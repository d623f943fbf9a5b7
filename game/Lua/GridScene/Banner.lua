-- A nameplate over an object on the map: an icon and a bar, such as the kind and the strength of an army.
local LoadGoItem = GameEngine.ResNS.LoadGoItem
local resources = GameEngine.ResNS.ResManager.Instance
local followers = GameEngine.GameUse.UIFollowTargetMgr.instance

local Banner = {}
Banner.__index = Banner

local TEMPLATE = 'UI/Module/Army/Banner.assetbundle'
local HEIGHT = 6                                -- world units above the object
local OWN = 0
local LEAN = 0.3                                -- fraction of the nameplate's width

-- Plate colors by the team color of the figures.
local PLATES = { [OWN] = Color(0.2, 0.37, 0.72), Color(0.68, 0.17, 0.12), Color(0.25, 0.5, 0.23) }

-- The parent of all nameplates. It is hidden while another scene replaces the map.
local layer = Platform.SceneObject.Find 'UIRoot/Canvas/MiddleLayer'

-- look is the team color, by default the player's. If a model is given, the nameplate appears once that bundle is loaded.
function Banner.New(object, icon, look, height, model)
  local banner = setmetatable({ strength = 1, side = 0 }, Banner)
  banner.template = LoadGoItem.New(TEMPLATE, function(copy)
    copy.Transform:SetParent(layer.Transform, false)
    copy.Transform:Find('Icon').SceneObject:GetComponent(Platform.Image).Sprite = USpriteMgr.Instance:GetSprite('Global_Battle', icon)
    banner.plate = copy.Transform:Find('Plate').SceneObject
    banner.plate:GetComponent(Platform.Image).Color = PLATES[look or OWN]
    banner.bar = copy.Transform:Find('Strength').SceneObject:GetComponent(Platform.Slider)
    banner.rect = copy.Transform
    banner:Write(banner.strength)
    banner:Lean(banner.side)
    followers:BindWorldObj(copy, object, Vector3(0, height or HEIGHT, 0), false)
  end, nil)
  if model then
    resources:LoadRes(model, function()
      resources:ReleaseResRef(model)
      banner.template:StartLoad(false)
    end)
  else
    banner.template:StartLoad(false)
  end
  return banner
end

function Banner:IsThere()
  return self.bar ~= nil
end

-- Whether the pointer is over the nameplate.
function Banner:IsPointed()
  return self.plate ~= nil and UGUITools.ContainMousePoint(self.plate, followers:GetUICamera())
end

function Banner:Write(strength)
  self.strength = strength
  if self.bar then
    self.bar.Value = strength
  end
end

-- Shifts the nameplate, so that those of two fighting armies don't overlap: -1 to the left, 1 to the right, 0 back.
function Banner:Lean(side)
  self.side = side
  if self.rect then
    self.rect.Pivot = Vector2(0.5 - side * LEAN, 0.5)
  end
end

function Banner:Remove()
  self.template:Dispose()
end

-- Shows or hides all nameplates, and the lines of marching armies.
function Banner.ShowAll(areShown)
  layer:SetActive(areShown)
  MarchPathLineHelper.instance:SetSolidLineRootActive(areShown)
end

return Banner
