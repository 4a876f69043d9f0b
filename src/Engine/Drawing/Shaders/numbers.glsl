// Long rows of numbers.
uniform samplerBuffer lampData;
uniform usamplerBuffer lampCells;
uniform usamplerBuffer lampList;
uniform samplerBuffer lampShadows;
