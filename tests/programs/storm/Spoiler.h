#pragma once
#include "base/Random.h"
#include "net/Message.h"
#include <map>
#include <vector>

namespace storm {

using net::Json;
using net::Message;

// One message of every kind that the client understands, as servers send it to guest 1001 at table 5.
std::vector<Message> samples();

// Makes messages without sense out of good ones: a value is replaced, taken away or put elsewhere, or the
// text that the message travels as is broken.
class Spoiler {
public:
    explicit Spoiler(base::Random& random);

    // A message that really came takes the place of the one of its kind.
    void learn(const Message& message);
    // The bytes of a frame.
    std::string spoilt();

private:
    void spoil(Json& value);
    Json nonsense();
    std::string brokenText(std::string frame);

    base::Random& random;
    std::map<std::string, Message> known; // by their kind
};

} // namespace storm
