#pragma once
#include "stage/Image.h"

namespace stage {

// Work on a picture that is to leave the program.
namespace photo {

// Reads a file like Pixels::decode(), and larger ones: up to 48 MiB and 8192 x 8192.
Pixels decode(const std::string& file);
constexpr std::size_t largestFile = 48 << 20;
// The bytes of a JPEG file, on black; quality up to 100.
std::string jpeg(const Pixels& pixels, int quality);
// With colours that aren't multiplied with alpha, as others want them.
Pixels straight(const Pixels& pixels);
// Much smaller: each pixel is the mean of those that it takes the place of.
Pixels scaled(const Pixels& pixels, int width, int height);
// Turned as the camera's file says.
Pixels upright(Pixels pixels, const std::string& file);

} // namespace photo

} // namespace stage
