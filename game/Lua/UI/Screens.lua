-- The views that MainView opens, from back to front. A view with an icon has a button at the left edge; its caption is the text 'main.'
-- followed by the view's id.
return {
  require 'UI/MinimapView',
  require 'UI/OverviewMapView',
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
