import portal

FTUEView {}
