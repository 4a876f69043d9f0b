// Textures that are pictures. Drivers without a graphics processor give each of those that a program uses the next place in a row, and rows of numbers
// (numbers.glsl) too. There they take how the last picture in that place was smoothed for a part of the program, and make it anew in the middle of a fight
// when that has changed. So the pictures come in this order, those that all have first, and the numbers where others seldom have pictures:
// behind them in fragment shaders, before them in vertex shaders.
uniform sampler2D surfaceTexture;
#ifdef FAST
uniform sampler2D shadowFar;
#else
uniform sampler2DShadow shadowFar;
#endif
uniform sampler2D skyHeights;
uniform sampler2D depth;
uniform sampler2DShadow shadowNear;
uniform sampler2D behindPicture;
uniform sampler2D detail;
uniform sampler2D grainMap;
#ifndef FAST
uniform sampler3D daylight;
#endif
