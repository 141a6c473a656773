#pragma once

namespace club {

// A club that others run: all that the protocol leaves open it does otherwise than the club at home. Its own
// games and art, messages in another order, nothing that may be left out, numbers in other forms. Set before the
// first server is made.
inline bool isForeign = false;

} // namespace club
