-- Connection to the game server in the setting vorhal_server, such as "127.0.0.1:9000". An empty setting means no connection. After a
-- disconnect the delay between attempts doubles until a valid message arrives.
local pb = require 'pb'
local Signal = require 'Game/Signal'

local SocketClient = GameEngine.Net.SocketClient
local warn = Platform.GameConsole.Warn

local SETTING = 'vorhal_server'
local PING_INTERVAL = 10                        -- seconds
local FIRST_WAIT, MAX_WAIT = 2, 30

-- Message ids on the wire.
local MESSAGE_IDS = { Hello = 1, Welcome = 2, Ping = 3 }

-- state is 'offline', 'connecting', 'connected' or 'lost'.
local NetMgr = setmetatable({ changed = Signal.New(), received = Signal.New() }, { __index = { state = 'offline' } })

local host, port
local getHello
local wait, untilConnect, untilPing = FIRST_WAIT, 0, 0
local pings = 0
local isPingOpen = false                        -- no message since the last ping
local isDropped = false                         -- closed after an invalid message; SocketClient still delivers those that follow it

local names = {}
for name, id in pairs(MESSAGE_IDS) do
  names[id] = name
end

local function setState(state)
  if state ~= NetMgr.state then
    NetMgr.state = state
    NetMgr.changed(state)
  end
end

local function send(name, values)
  SocketClient.Instance:SendMessage(MESSAGE_IDS[name], pb.encode('realm.' .. name, values))
end

local function onState(state)
  if SocketClient.UtilIsState(state, SocketClient.STATE_CONNECTED) then
    untilPing, isPingOpen, isDropped = PING_INTERVAL, false, false
    send('Hello', getHello())                   -- before the listeners to the state can send anything
    setState 'connected'
  elseif SocketClient.UtilIsState(state, SocketClient.STATE_CONNECTING) then
    setState 'connecting'
  else
    untilConnect, wait = wait, math.min(wait * 2, MAX_WAIT)
    setState 'lost'
  end
end

local function onMessage(id, bytes)
  if isDropped then
    return
  end
  isPingOpen = false
  local name = names[id]
  if name then
    local isValid, message = pcall(pb.decode, 'realm.' .. name, bytes)
    if isValid then
      wait = FIRST_WAIT
      NetMgr.received(name, message)
    else
      warn(('The game server sent an invalid message, so the connection is closed: %s'):format(message))
      isDropped = true
      SocketClient.Instance:Close()
    end
  elseif name == nil then
    names[id] = false                           -- warn only once
    warn(('The game server sends message %d, which MESSAGE_IDS does not name.'):format(id))
  end
end

-- Without a connection, the message is lost.
function NetMgr.Send(name, values)
  if NetMgr.state == 'connected' then
    send(name, values)
  end
end

-- greeting() returns the Hello message, which is sent after every connect.
function NetMgr.Start(greeting)
  local address = Platform.Engine.Current.Settings:GetString(SETTING)
  host, port = address:match '^(.+):(%d+)$'
  if not host then
    if address ~= '' then
      warn(('The setting %s has to be like "127.0.0.1:9000", not "%s".'):format(SETTING, address))
    end
    return
  end

  getHello = greeting
  pb.parse(GameEngine.ResNS.LuaResMgr.instance:getProtoDataByName 'realm.proto')
  local client = SocketClient.Instance
  client:Init()
  client.netStateCallFunc = onState
  client.netMsgCallFunc = onMessage
  client:ConnectServer(host, tonumber(port), false)
end

function NetMgr.Step(seconds)
  if NetMgr.state == 'lost' then
    untilConnect = untilConnect - seconds
    if untilConnect <= 0 then
      -- Resolving a host name may take many frames. Change the state first, since another call would start again.
      setState 'connecting'
      SocketClient.Instance:ReconnectServer(host, tonumber(port), false, false)
    end
  elseif NetMgr.state == 'connected' then
    untilPing = untilPing - seconds
    if untilPing <= 0 and isPingOpen then
      warn(('No message from the game server for %d seconds, so the connection is closed.'):format(PING_INTERVAL))
      SocketClient.Instance:Close()
    elseif untilPing <= 0 then
      untilPing, pings, isPingOpen = PING_INTERVAL, pings + 1, true
      NetMgr.Send('Ping', { number = pings })
    end
  end
end

return NetMgr
