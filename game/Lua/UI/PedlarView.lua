-- The pedlar's scratch card, one per year. Scratching off its cover wins coins.
local Pedlar = require 'Game/Pedlar'
local Seasons = require 'Game/Seasons'
local Texts = require 'Texts/Texts'
local Sounds = require 'UI/Sounds'
local Window = require 'UI/Window'

local PedlarView = Window.New {
  template = 'UI/Module/Market/Pedlar.assetbundle', title = 'market.pedlar', width = 440, height = 350,
}

local BRUSH = 14                                -- in texels of the cover
local GRID_SIZE, ENOUGH = 6, 24                 -- the card has GRID_SIZE × GRID_SIZE spots, and this many scratched ones win

local spots, rubbed = {}, 0

function PedlarView:OnLoad()
  Window.OnLoad(self)
  self.eye = UIManager.FindCamera()

  -- A new year may begin while the window is open, and with it a new card.
  Seasons.changed:Add(function()
    if self.isOpen then
      self:Write()
      self:Cover()
    end
  end)
end

function PedlarView:Write()
  Window.Write(self)
  self:Say('Card/Text', Texts('market.prize', { coins = Pedlar.Prize() }))
  self:Say('Text', Texts(Pedlar.HasCard() and 'market.card' or 'market.nocard'))
  self:Show('Card/Cover', Pedlar.HasCard())
end

function PedlarView:Appear()
  Window.Appear(self)
  self:Cover()
end

-- Covers a new card. A partly scratched card stays as it is.
function PedlarView:Cover()
  if Pedlar.HasCard() and (rubbed == 0 or rubbed == ENOUGH) then
    self:Get('Card/Cover', UIEraserTexture):Reset(1, 1, 1)
    spots, rubbed = {}, 0
  end
end

function PedlarView:Step()
  local card = self:Find('Card/Cover').SceneObject
  local engine = Platform.Engine.Current
  local isRubbed = engine.Input:IsButtonHeld(0) and UGUITools.ContainMousePoint(card, self.eye)

  -- Ignore the second press of the double click that opened the window.
  if isRubbed and Pedlar.HasCard() and not (rubbed == 0 and engine.Ui.Events.IsSecondClick) then
    self:Rub(card)
  end
end

function PedlarView:Rub(card)
  local size = card.Transform.Rect
  local place = UGUITools.MoveToMousePoint(self:Find('Card/Finger').SceneObject, card, self.eye)
  local x, y = place.x / size.width + 0.5, place.y / size.height + 0.5
  self:Get('Card/Cover', UIEraserTexture):Erase(x, y, size.width, size.height, BRUSH, BRUSH)
  local spot = math.floor(x * GRID_SIZE) + math.floor(y * GRID_SIZE) * GRID_SIZE
  if spots[spot] then
    return
  end
  spots[spot], rubbed = true, rubbed + 1
  if rubbed == ENOUGH then
    UIManager.Hint(Texts('army.gain', { amount = Pedlar.Pay(), goods = Texts 'resource.coin' }))
    Sounds.Coins()
    self:Write()
  end
end

return PedlarView
