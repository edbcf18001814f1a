#pragma once

#include "online/service/sqlite_file.h"
#include "online/service/web.h"

namespace Cloud {

// The table of analytics rows. It takes all rows of a request or none, and says what is wrong with which.
class GameLog {
public:
    explicit GameLog(SqliteFile& file);
    WebAnswer Insert(const Engine::Value& request);
    // The last rows, oldest first: in the order of what happened, not of their arrival.
    Engine::ValueList Last(int count);

private:
    SqliteFile& file;
};

}  // namespace Cloud
