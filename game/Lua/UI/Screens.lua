-- The screens that the first one opens, from back to front. One that names an icon has a button at the left edge; its
-- caption is the text 'main.' and its id.
return {
  require 'UI/MinimapView',
  require 'UI/LandView',
  require 'UI/PlaceView',
  require 'UI/MarketView',
  require 'UI/ArmyView',
  require 'UI/PedlarView',
  require 'UI/CityView',
  require 'UI/LetterView',
  require 'UI/LordsView',
  require 'UI/GeneralView',
  require 'UI/TalkView',
  require 'UI/SettingsView',
}
