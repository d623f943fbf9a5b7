-- The player's armies: he chooses one, and then where it shall go on the map.
local Armies = require 'Game/Armies'
local MapArmies = require 'GridScene/MapArmies'
local MapFoes = require 'GridScene/MapFoes'
local MapPlans = require 'GridScene/MapPlans'
local MapWorks = require 'GridScene/MapWorks'
local Texts = require 'Texts/Texts'
local View = require 'UI/View'

local ArmyView = View.New { id = 'army', icon = 'tent', template = 'UI/Module/Army/Army.assetbundle', closesOnBack = true }

local MARGIN, CARD = 16, 107                    -- from one card to the next

local WIDTH, LEFT, RIGHT = 452, 488, 380        -- of the panel, the adviser's card and the buttons

local cards = {}
local chosen
local isSent                                    -- by the right button: the next tap on the land lets it go
local against                                   -- the foe against whom the player chooses an army
local pressed                                   -- the army whose card was pressed last
local pointedRow, pointedColumn                 -- the cell to which the chosen army's way is shown
local pointedFrom                               -- where that army was then
local kept                                      -- the army that was chosen when another scene, or a story, came
local said                                      -- the key of what the panel says of the chosen army

local function nameOf(army)
  return Texts('army.' .. army.kind.id)
end

-- Tells what an army has to say, and what it brings. Windows show the last hint alone: the goods of who is home, else the word.
local function tell(word, army, gain)
  local hints = { Texts('army.told.' .. word, { name = nameOf(army) }) }
  for id, amount in pairs(gain or {}) do
    local goods = Texts(amount > 0 and 'army.gain' or 'army.full', { amount = amount, goods = Texts('resource.' .. id) })
    table.insert(hints, word == 'home' and #hints + 1 or 1, goods)
  end
  for _, hint in ipairs(hints) do
    UIManager.Hint(hint)
  end
end

-- Whether the pointer is on a button or panel instead of the map.
local function isOnScreen()
  local engine = Platform.Engine.Current
  return engine.Ui.Events:IsCovered(engine.Input.PointerPosition)
end

-- On the way to another place the map is still there, but no longer its buttons.
local function isOnMap()
  return not GridSceneMgr.IsAway() and require('UI/MainView').isOpen
end

-- The army that a tap on a cell means; where foes or works are, it sends the chosen one there, unless it hits a sign.
local function armyAt(row, column)
  return MapArmies.Signed()
    or not MapArmies.FoeAt(row, column) and not MapWorks.At(row, column) and MapArmies.Near(row, column)
end

-- Shows how the chosen army would march to the cell under the pointer.
local function plan()
  if not ArmyView.isOpen or not chosen or not MapArmies.IsFree(chosen) or isOnScreen() or MapArmies.Signed() then
    pointedRow = nil
    MapPlans.Hide()
    return
  end
  local row, column = GridSceneMgr.Pointed()
  if row ~= pointedRow or column ~= pointedColumn or chosen.place ~= pointedFrom then
    pointedRow, pointedColumn, pointedFrom = row, column, chosen.place
    if armyAt(row, column) then
      MapPlans.Hide()
    else
      MapArmies.Plan(chosen, row, column)
    end
  end
end

-- Says what can be done with the chosen army: who fights or loads can't be sent elsewhere yet.
local function explain()
  local key = not chosen and 'army.choose' or not MapArmies.IsFree(chosen) and 'army.busy' or isSent and 'army.next' or 'army.target'
  if key ~= said then
    said = key
    ArmyView:Say('Say', Texts(key, { name = chosen and nameOf(chosen) }))
  end
end

local function choose(army)
  chosen, against, isSent, pointedRow, said = army, nil, false, nil, nil
  for other, card in pairs(cards) do
    card:SetSprite('.', 'Global_Common', other == army and 'button_green' or 'button')
  end
  explain()
end

-- Who comes back from another scene, or has heard a story, goes on with the army that he had chosen.
local function comeBack()
  if kept and isOnMap() then
    local wasSent = isSent
    UIManager.Open(ArmyView, kept)
    isSent = wasSent
  end
end

-- Sends an army to a cell, or says why it doesn't go.
local function march(army, row, column)
  if not MapArmies.IsFree(army) then
    UIManager.Hint(Texts 'army.busy')
    return false
  end
  local isOnWay = MapArmies.Send(army, row, column)
  if not isOnWay then
    UIManager.Hint(Texts 'army.noway')
  end
  return isOnWay
end

local function marchAndClose(army, row, column)
  if march(army, row, column) then
    UIManager.Close(ArmyView)
  end
end

-- Chooses an army, or sends it against the foes that were tapped before.
local function take(army)
  if against and Armies.foes[against] > 0 then
    marchAndClose(army, MapFoes.At(against))
  elseif MapArmies.IsFree(army) then
    choose(army)
  else
    UIManager.Hint(Texts 'army.busy')
  end
end

-- The view stays at the target; only a later click looks for the army.
local function answer(army)
  if army == pressed then
    GridSceneMgr.LookAt(MapArmies.At(army))
  end
  pressed = army
  take(army)
end

-- Takes a tap on the map as the chosen army's target, or for an army.
local function send(row, column)
  if not ArmyView.isOpen or not chosen and not against then
    return false
  end
  local army = armyAt(row, column)
  if army then
    pressed = nil
    take(army)
  elseif isSent then
    UIManager.Close(ArmyView)
    return false
  elseif chosen then
    marchAndClose(chosen, row, column)
  else
    against = nil                               -- what was tapped now counts
    return false
  end
  return true
end

-- Many players send armies with the right button, and again when they change their minds: the army stays chosen.
local function sendByRight()
  if Platform.Engine.Current.Input:IsButtonDown(1) and ArmyView.isOpen and chosen and not isOnScreen() then
    if march(chosen, GridSceneMgr.Pointed()) then
      isSent = true
    end
  end
end

function ArmyView:OnLoad()
  for i, army in ipairs(Armies) do
    local card = self:Copy('Item', army.kind.id)
    card.rect.AnchoredPosition = Vector2(MARGIN + (i - 1) * CARD, 14)
    card:SetSprite('Icon', 'Global_Battle', army.kind.icon)
    card:OnFirstClick('.', function() answer(army) end)
    cards[army] = card
  end
  self:OnClick('Close', function() UIManager.Close(self) end)
  MapArmies.told:Add(tell)
  GridSceneMgr.first = send
  Frame.Update:Add(comeBack)
  Frame.Update:Add(plan)
  Frame.Update:Add(sendByRight)
end

-- Between the adviser's card and the buttons of a wide screen, which leaves the land free, otherwise above them.
function ArmyView:Place(width, height)
  local size = (width - LEFT - RIGHT) / WIDTH
  local fits = size > 0.85
  self.rect.LocalScale = fits and Vector3(math.min(1, size), math.min(1, size), 1) or Vector3.One
  self.rect.AnchoredPosition = fits and Vector2((LEFT - RIGHT) / 2, 12) or Vector2(0, height > width and 246 or 132)
end

-- One army may be chosen already, or the foe whom the next one shall fight.
function ArmyView:Write(army, foe)
  for other, card in pairs(cards) do
    card:Say('Name', nameOf(other))
  end
  choose(army == kept and army or nil)          -- who comes back from a place may be busy
  pressed, kept, against = nil, nil, foe
  if army and not chosen then
    take(army)
  end
end

-- They march on the map, which comes back for that.
function ArmyView:Appear()
  View.Appear(self)
  GridSceneMgr.GoBack()
end

-- The mark on the map may have shown where an army shall go.
function ArmyView:Vanish(done)
  GameEngine.SceneNS.GridScene.instance:ClearHexHighLight()
  View.Vanish(self, done)
end

-- Whether the player is about to give an order. After one by the right button this stays open, too.
function ArmyView:IsAsking()
  return self.isOpen and not isSent
end

-- Closes it for good: an army that was chosen before another scene came is not chosen again.
function ArmyView:Dismiss()
  kept = nil
  UIManager.Close(self)
end

-- Makes room for a place, for the land from afar, or for a story. A chosen army can still be sent afterwards.
function ArmyView:Step()
  if not isOnMap() then
    kept = chosen
    UIManager.Close(self)
  end
  explain()
  for army, card in pairs(cards) do
    card:Get('Strength', Platform.Slider).NormalizedValue = army.strength
    card:Say('State', Texts('army.state.' .. army.state))
  end
end

return ArmyView
