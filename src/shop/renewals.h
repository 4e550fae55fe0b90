// When shops get new stock. Each shop has an interval in seconds, which counts from midnight in UTC+8.
#pragma once

constexpr int64_t UTC8 = 8 * 3600;
constexpr int64_t lastRenewal(int64_t time, int64_t interval) { return (time + UTC8) / interval * interval - UTC8; }
constexpr int64_t nextRenewal(int64_t time, int64_t interval) { return lastRenewal(time, interval) + interval; }
