-- Shows hints about events in the realm.
local City = require 'Game/City'
local Lord = require 'Game/Lord'
local Realm = require 'Game/Realm'
local Seasons = require 'Game/Seasons'
local NetMgr = require 'Net/NetMgr'
local Texts = require 'Texts/Texts'
local MainView = require 'UI/MainView'

local EventHints = {}

local DELAY = 1                                 -- seconds to read the previous hints

function EventHints.Start()
  City.built:Add(function(id, level)
    UIManager.Hint(Texts('city.built', { name = Texts('building.' .. id), level = level }))
  end)

  -- Shown after the hints about the cause of the new level: windows only leave space for the last hint, and the map for three.
  Lord.leveledUp:Add(function(level)
    Thread.Start(function()
      Thread.Wait(DELAY)
      UIManager.Hint(Texts('lord.rose', { level = level }))
    end)
  end)
  Seasons.changed:Add(function() UIManager.Hint(Texts('season.' .. Seasons.Id() .. '.hint')) end)
  Realm.saved:Add(function()
    local engine = Platform.Engine.Current
    if Realm.hasSaveFailed or engine.SavedGame.HasSaveFailed or engine.Settings.HasSaveFailed then
      UIManager.Hint(Texts 'realm.unsaved')
    elseif Realm.isDamaged and MainView.isOpen then
      Realm.isDamaged = false
      UIManager.Hint(Texts 'realm.damaged')
    end
  end)
  NetMgr.received:Add(function(name, message)
    if name == 'Welcome' and message.text ~= '' then
      UIManager.Hint(message.text)
    end
  end)
end

return EventHints
