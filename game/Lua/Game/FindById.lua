-- FindById(list, id) returns an entry of a table such as Tables/BuildingTable, or nil.
return function(list, id)
  for _, entry in ipairs(list) do
    if entry.id == id then
      return entry
    end
  end
end
