-- The army panel: the player chooses an army, and then its destination on the map.
local Armies = require 'Game/Armies'
local MapArmies = require 'GridScene/MapArmies'
local MapEnemies = require 'GridScene/MapEnemies'
local PathPreview = require 'GridScene/PathPreview'
local ResourceSites = require 'GridScene/ResourceSites'
local Texts = require 'Texts/Texts'
local Sounds = require 'UI/Sounds'
local View = require 'UI/View'

local ArmyView = View.New { id = 'army', icon = 'tent', template = 'UI/Module/Army/Army.assetbundle', closesOnBack = true }

local MARGIN, CARD_WIDTH = 16, 107              -- the width includes the gap to the next card

local WIDTH, LEFT, RIGHT = 452, 488, 380        -- widths of the panel, and of the quest card and the buttons beside it

local cards = {}
local chosen
local isSent                                    -- whether the right button sent the army; the next tap on the map then closes the panel
local enemy                                     -- the enemy for which the player chooses an army
local clicked                                   -- the army whose card was clicked last
local hoveredRow, hoveredColumn                 -- the cell for which the path is previewed
local hoveredFrom                               -- the chosen army's position at that time
local liftedAt                                  -- where the last finger was lifted; nil once the mouse has moved
local suspended                                 -- the army that was chosen when another scene or a story opened
local message                                   -- text key of the message in the panel

local function nameOf(army)
  return Texts('army.' .. army.kind.id)
end

-- Shows what an army reports and what it brings. Open windows only leave space for the last hint: the resources if the army came home,
-- otherwise the report.
local function report(event, army, gain)
  local hints = { Texts('army.told.' .. event, { name = nameOf(army) }) }
  for id, amount in pairs(gain or {}) do
    local goods = Texts(amount > 0 and 'army.gain' or 'army.full', { amount = amount, goods = Texts('resource.' .. id) })
    table.insert(hints, event == 'home' and #hints + 1 or 1, goods)
  end
  for _, hint in ipairs(hints) do
    UIManager.Hint(hint)
  end
  if event == 'lost' then
    Sounds.Melody 'Defeat'
  elseif event:find '^won%.' then
    Sounds.Melody 'Victory'
  end
end

-- Whether the pointer is over a button or panel instead of the map.
local function isPointerOnUI()
  local engine = Platform.Engine.Current
  return engine.UI.Events:IsOverUI(engine.Input.PointerPosition)
end

-- Whether a finger was lifted and the mouse hasn't moved since. The pointer stays there, but the player points at nothing.
local function isFingerLifted()
  local input = Platform.Engine.Current.Input
  local isTouching = input.Touches.Count > 0
  if isTouching then
    liftedAt = input.PointerPosition
  elseif liftedAt ~= input.PointerPosition then
    liftedAt = nil
  end
  return liftedAt and not isTouching
end

-- Whether the map is open. While another scene opens, the map is still visible, but MainView is already closed.
local function isOnMap()
  return not GridSceneMgr.IsHidden() and require('UI/MainView').isOpen
end

-- The army that a tap on a cell selects. On enemies and resource sites a tap sends the chosen army instead, unless it hits a nameplate.
local function armyAt(row, column)
  return MapArmies.Hovered()
    or not MapArmies.EnemyAt(row, column) and not ResourceSites.At(row, column) and MapArmies.ArmyAt(row, column)
end

-- Previews the chosen army's path to the cell under the pointer.
local function previewPath()
  if not ArmyView.isOpen or not chosen or not MapArmies.IsFree(chosen) or isFingerLifted() or isPointerOnUI()
    or MapArmies.Hovered() then
    hoveredRow = nil
    PathPreview.Hide()
    return
  end
  local row, column = GridSceneMgr.HoveredCell()
  if row ~= hoveredRow or column ~= hoveredColumn or chosen.place ~= hoveredFrom then
    hoveredRow, hoveredColumn, hoveredFrom = row, column, chosen.place
    if armyAt(row, column) then
      PathPreview.Hide()
    else
      MapArmies.PreviewPath(chosen, row, column)
    end
  end
end

-- Shows what the player can do with the chosen army. Armies that fight or load resources don't accept orders.
local function updateMessage()
  local key = not chosen and 'army.choose' or not MapArmies.IsFree(chosen) and 'army.busy' or isSent and 'army.next' or 'army.target'
  if key ~= message then
    message = key
    ArmyView:SetText('Message', Texts(key, { name = chosen and nameOf(chosen) }))
  end
end

local function choose(army)
  chosen, enemy, isSent, hoveredRow, message = army, nil, false, nil, nil
  View.ShowChosen(cards, army)
  updateMessage()
end

-- Opens the panel again after another scene or a story, with the army that was chosen before.
local function restore()
  if suspended and isOnMap() then
    local wasSent = isSent
    UIManager.Open(ArmyView, suspended)
    isSent = wasSent
  end
end

-- Sends an army to a cell, or shows why it can't go there.
local function march(army, row, column)
  if not MapArmies.IsFree(army) then
    UIManager.Hint(Texts 'army.busy')
    return false
  end
  local hasPath = MapArmies.Send(army, row, column)
  if not hasPath then
    UIManager.Hint(Texts 'army.noway')
  end
  return hasPath
end

local function marchAndClose(army, row, column)
  if march(army, row, column) then
    UIManager.Close(ArmyView)
  end
end

-- Selects an army, or sends it to the enemy that was tapped before.
local function selectOrSend(army)
  if enemy and Armies.enemies[enemy] > 0 then
    marchAndClose(army, MapEnemies.CellOf(enemy))
  elseif MapArmies.IsFree(army) then
    choose(army)
  else
    UIManager.Hint(Texts 'army.busy')
  end
end

-- Called for clicks on an army's card. The first click only selects the army so that its target stays in view. The next click scrolls to
-- the army.
local function onCardClicked(army)
  if army == clicked then
    GridSceneMgr.LookAt(MapArmies.CellOf(army))
  end
  clicked = army
  selectOrSend(army)
end

-- Called for taps on the map. The tap selects an army or is the chosen army's destination. Returns false if it was neither.
local function onMapTapped(row, column)
  if not ArmyView.isOpen or not chosen and not enemy then
    return false
  end
  local army = armyAt(row, column)
  if army then
    clicked = nil
    selectOrSend(army)
  elseif isSent then
    UIManager.Close(ArmyView)
    return false
  elseif chosen then
    marchAndClose(chosen, row, column)
  else
    enemy = nil                                 -- the new tap replaces the previous enemy
    return false
  end
  return true
end

-- Sends the chosen army with the right button. It stays selected, since players often correct its destination.
local function sendByRight()
  if Platform.Engine.Current.Input:WasButtonPressed(1) and ArmyView.isOpen and chosen and not isPointerOnUI() then
    if march(chosen, GridSceneMgr.HoveredCell()) then
      isSent = true
    end
  end
end

function ArmyView:OnLoad()
  for i, army in ipairs(Armies) do
    local card = self:Copy('Item', army.kind.id)
    card.rect.AnchoredPosition = Vector2(MARGIN + (i - 1) * CARD_WIDTH, 14)
    card:SetSprite('Icon', 'Global_Battle', army.kind.icon)
    card:OnFirstClick('.', function() onCardClicked(army) end)
    cards[army] = card
  end
  self:OnClick('Close', function() UIManager.Close(self) end)
  MapArmies.reported:Add(report)
  GridSceneMgr.interceptTap = onMapTapped
  Frame.Update:Add(restore)
  Frame.Update:Add(previewPath)
  Frame.Update:Add(sendByRight)
end

-- Places the panel between the quest card and the buttons if the screen is wide enough, otherwise above them.
function ArmyView:Layout(width, height)
  local size = (width - LEFT - RIGHT) / WIDTH
  local fits = size > 0.85
  self.rect.LocalScale = fits and Vector3(math.min(1, size), math.min(1, size), 1) or Vector3.One
  self.rect.AnchoredPosition = fits and Vector2((LEFT - RIGHT) / 2, 12) or Vector2(0, height > width and 246 or 132)
end

-- army, if given, is selected. target is the enemy that the next selected army will attack.
function ArmyView:Refresh(army, target)
  for other, card in pairs(cards) do
    card:SetText('Name', nameOf(other))
  end
  choose(army == suspended and army or nil)     -- a restored army may be busy
  clicked, suspended, enemy = nil, nil, target
  if army and not chosen then
    selectOrSend(army)
  end
end

-- Armies march on the map, so close other scenes.
function ArmyView:OnOpen()
  View.OnOpen(self)
  GridSceneMgr.GoBack()
end

-- Also removes the highlight of a cell, which may have been a suggested destination.
function ArmyView:OnClose(done)
  GameEngine.SceneNS.GridScene.instance:ClearHexHighLight()
  View.OnClose(self, done)
end

-- Whether the player is about to give an order. After an order with the right button the panel stays open, but doesn't count.
function ArmyView:IsOrderPending()
  return self.isOpen and not isSent
end

-- Closes the panel for good so that the chosen army isn't restored later.
function ArmyView:Dismiss()
  suspended = nil
  UIManager.Close(self)
end

-- Closes the panel for other scenes, the overview map and stories. The chosen army is restored afterwards.
function ArmyView:Step()
  if not isOnMap() then
    suspended = chosen
    UIManager.Close(self)
  end
  updateMessage()
  for army, card in pairs(cards) do
    card:Get('Strength', Platform.Slider).NormalizedValue = army.strength
    card:SetText('State', Texts('army.state.' .. army.state))
  end
end

return ArmyView
