// Dear work that can wait a frame or two: a player feels it where two pieces of it fall into the same frame.
#pragma once

namespace Chores {

// False: this frame has had its piece. Whoever asks again in the next one finds it kept free.
bool Begin();

// For who has something to do in every frame: whether nobody has been waiting. He needn't begin anything.
bool IsNobodyWaiting();

}
