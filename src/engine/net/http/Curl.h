#pragma once

#include "engine/base/LateLibrary.h"

#include <curl/curl.h>

// The functions of libcurl that are used here, without their "curl_". It loads 25 libraries, for protocols
// that are never spoken here, so it comes with the first request.
struct Curl
{
    static const Curl& Get();

    LateLibrary library{"libcurl.so.4"};

#define CURL_FUNCTION(name) LATE_FUNCTION(library, curl_, name)

    CURL_FUNCTION(easy_cleanup);
    CURL_FUNCTION(easy_getinfo);
    CURL_FUNCTION(easy_init);
    CURL_FUNCTION(easy_setopt);
    CURL_FUNCTION(easy_strerror);
    CURL_FUNCTION(free);
    CURL_FUNCTION(multi_add_handle);
    CURL_FUNCTION(multi_cleanup);
    CURL_FUNCTION(multi_info_read);
    CURL_FUNCTION(multi_init);
    CURL_FUNCTION(multi_perform);
    CURL_FUNCTION(multi_poll);
    CURL_FUNCTION(multi_remove_handle);
    CURL_FUNCTION(multi_wakeup);
    CURL_FUNCTION(slist_append);
    CURL_FUNCTION(slist_free_all);
    CURL_FUNCTION(url);
    CURL_FUNCTION(url_cleanup);
    CURL_FUNCTION(url_get);
    CURL_FUNCTION(url_set);

#undef CURL_FUNCTION
};
