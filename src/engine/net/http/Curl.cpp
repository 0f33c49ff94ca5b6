/*
 * Hands out one shared table of libcurl functions, made on the first call.
 */
#include "engine/net/http/Curl.h"

const Curl& Curl::Get()
{
    static const Curl functions;
    return functions;
}
