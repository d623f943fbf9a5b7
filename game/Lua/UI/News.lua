-- Tells the player at once what happens in the realm.
local City = require 'Game/City'
local Lord = require 'Game/Lord'
local Realm = require 'Game/Realm'
local Seasons = require 'Game/Seasons'
local NetMgr = require 'Net/NetMgr'
local Texts = require 'Texts/Texts'
local MainView = require 'UI/MainView'

local News = {}

local REST = 1                                  -- seconds in which one reads the hints before

function News.Start()
  City.built:Add(function(id, level)
    UIManager.Hint(Texts('city.built', { name = Texts('building.' .. id), level = level }))
  end)

  -- Comes after the hints about what has brought it: windows show the last one alone, and the map only three.
  Lord.rose:Add(function(level)
    Thread.Start(function()
      Thread.Wait(REST)
      UIManager.Hint(Texts('lord.rose', { level = level }))
    end)
  end)
  Seasons.changed:Add(function() UIManager.Hint(Texts('season.' .. Seasons.Id() .. '.hint')) end)
  Realm.saved:Add(function()
    if Platform.Engine.Current.Settings.HasFailed then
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

return News
