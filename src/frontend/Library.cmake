# The formulas of the safe area are evaluated by muParser.
list(APPEND libraries muparser)
