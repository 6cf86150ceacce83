// Compiled only for the headers that stand before it.
