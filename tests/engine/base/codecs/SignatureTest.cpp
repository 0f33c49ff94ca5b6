/*
 * Checks one Ed25519 signature, then the same with another text, a cut signature and no key.
 */
#include "engine/base/codecs/Signature.h"

#include "engine/base/codecs/Base64.h"

#include <gtest/gtest.h>

// The second vector of RFC 8032, section 7.1.
TEST(Signature, HoldsForItsBytesAndKeyOnly)
{
    // The key stays Base64 text, while the signature is passed as its 64 raw bytes.
    const std::string key = "PUAXw+hDiVqStwqnTRt+vJyYLM8uxJaMwM1V8Sr0Zgw=";
    const std::string signature = *Base64::Decode(
        "kqAJqfDUyrhyDoILX2QlQKKye1QWUD+Ps3YiI+vbadoIWsHkPhWZbkWPNhPQ8R2MOHsurrQwKu6wDSkWErsMAA==");
    EXPECT_TRUE(IsSigned("\x72", signature, key));
    EXPECT_FALSE(IsSigned("\x73", signature, key));
    EXPECT_FALSE(IsSigned("\x72", signature.substr(1), key));
    EXPECT_FALSE(IsSigned("\x72", signature, ""));
}
