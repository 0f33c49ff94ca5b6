#pragma once

#include <cstdint>
#include <string>

// Times are whole seconds since 1970 in UTC. Stores and servers hold them in 32 bits; a Date has room for
// all that DatePattern writes.
namespace Qel::DateTools {

using Date = int64_t;

Date GetZero();
Date GetNow();
Date GetDate(int32_t time);
int32_t GetTime(Date date);
int32_t GetNowTime();

// What lies between the dates, counted from zero; zero when the second is not the later one.
Date Differ(Date first, Date second);
// "12:34": minutes, not capped, and seconds.
std::string GetEasyFormatTime(int32_t time);
// The day in UTC, not on the device.
bool IsToday(int32_t time);

}
