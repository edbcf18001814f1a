/*
 * Loads layouts, templates and card sequences from text files into maps keyed by layout, and picks
 * from them the card numbers of a level that starts. LoadLevelData takes the layouts first,
 * because the later rows are checked against them. StartPlay prepares the level and hands it to
 * Deal, which settles the template, then a sequence for it, then the numbers; where a step finds
 * nothing a fallback follows, down to a plain shuffled deck. Template ids already dealt are kept
 * in the level's save data, so repeated deals vary. The other methods look after progress.
 */
#include "game/tripeaks/levels/tri_peaks_normal_handler.h"

#include <algorithm>
#include <filesystem>
#include <numeric>

#include "engine/basics/clock.h"
#include "engine/basics/guard.h"
#include "framework/core/extension_helper.h"
#include "framework/core/reports/event_log.h"
#include "framework/core/storage/file_helper.h"
#include "framework/core/storage/resource_helper.h"
#include "game/cards/card_numbers.h"
#include "game/data/comm_events.h"
#include "game/data/comm_helper.h"
#include "game/data/player/user_info.h"
#include "game/data/records/guide_type.h"
#include "game/data/tables/game_data.h"
#include "game/data/tables/res_path.h"
#include "game/tripeaks/levels/card_number_generator.h"
#include "game/tripeaks/levels/level_check.h"

namespace Game {

namespace {

constexpr const char* Tag = "TriPeaksNormalHandler";

double Now() {
    return Clock::Current().RealSeconds();
}

// One record a row. A row that can't be used is reported, the others stay; false if there is such a row.
template <class Record, class Take>
bool ReadRows(const std::string& file, std::string text, Take take) {
    // Files with Windows line ends would otherwise leave a carriage return in the last field of
    // each row.
    std::erase(text, '\r');
    bool isWhole = true;
    int number = 0;
    for (const std::string& row : ExtensionHelper::SplitFields(text, '\n')) {
        // Counted before the blank test, so that skipped rows still count towards the number in
        // the log.
        ++number;
        if (Trim(row).empty()) continue;
        // Covers the parsing and the callback alike: a check in `take` rejects its row by
        // throwing, and must do so before it stores anything.
        try {
            take(Record(row));
        } catch (const std::exception& error) {
            Log::Error(Tag, "{0}:{1}: {2}", file, number, error.what());
            isWhole = false;
        }
    }
    return isWhole;
}

// By name.
OrderedMap<std::string, std::string> ReadFolder(const char* content, const char* whenMissing) {
    const std::string folder = std::string(ResPath::LevelDataRootDir) + "TriPeaks/" + content;
    OrderedMap<std::string, std::string> files;
    for (auto& file : ResourceHelper::LoadTextAssets(folder)) files[file.Key] = std::move(file.Value);
    if (files.empty())
        Log::Error(Tag, "目录{0}不存在或为空目录,{1}", folder, whenMissing);
    else
        Log::Info(Tag, "从目录[{0}]读取了[{1}]个文件", folder, files.size());
    return files;
}

std::string NamesOf(const OrderedMap<std::string, std::string>& files) {
    std::vector<std::string> names;
    for (const auto& [name, text] : files) names.push_back(name);
    return ExtensionHelper::ToStr(names);
}

// From a random place on round the list: the first template that has not been dealt yet.
const LevelTemplate* TakeUnused(const std::vector<LevelTemplate>& templates, std::set<int>& used) {
    // The list must not be empty, or the draw would run from 0 to -1. With 5 templates and start 3
    // the order is 3, 4, 0, 1, 2.
    const size_t count = templates.size(), start = Dice().Between(0, static_cast<int>(count) - 1);
    for (size_t i = 0; i < count; ++i) {
        const size_t index = (start + i) % count;
        const LevelTemplate& found = templates[index];
        // The insert is test and record in one: a template counts as used from the moment it is
        // returned.
        if (!used.insert(found.TemplateId).second) continue;
        Log::Debug(Tag, "难度:{0},模板总数:{1},当前模板ID:{2},当前模板序号:{3}", found.Difficulty, count,
                   found.TemplateId, index + 1);
        // Points into the caller's list, so it must be copied before the templates are loaded
        // again.
        return &found;
    }
    return nullptr;
}

// Takes out only the ids of this list; those of other difficulties stay used. With 3, 7 and 9 used
// and a list of 3 and 9, 7 remains.
void Forget(std::set<int>& used, const std::vector<LevelTemplate>& templates) {
    std::vector<int> ids;
    for (const LevelTemplate& levelTemplate : templates)
        if (used.erase(levelTemplate.TemplateId)) ids.push_back(levelTemplate.TemplateId);
    Log::Debug(Tag, "当前难度模板已全部被使用过,清除使用记录,清除了{0}项,具体为:{1}", ids.size(),
               ExtensionHelper::ToStr(ids, ";"));
}

// A weighted draw; difficulties count from 1. With weights 20, 50, 30 and place 60, the first
// weight leaves 40, which the second covers: difficulty 2. A weight of 0 is never drawn, since the
// place is at least 1. Without any weight above 0 the result is one more than the number of
// weights.
LevelDifficulty DrawDifficulty(const std::vector<int>& weights) {
    const int total = std::accumulate(weights.begin(), weights.end(), 0);
    int place = Dice().Between(1, std::max(total, 1)), difficulty = 1;
    for (const int weight : weights) {
        if (weight >= place) break;
        place -= weight;
        ++difficulty;
    }
    Log::Debug(Tag, "难度配置:{0},难度随机数:{1},总数:{2},选取难度:{3}", ExtensionHelper::ToStr(weights, ";"),
               place, total, difficulty);
    return static_cast<LevelDifficulty>(difficulty);
}

}  // namespace

// ---- loading

bool TriPeaksNormalHandler::LoadLevelData() {
    // True means that nothing was thrown up to here. Rejected rows and missing folders are only
    // logged, and what was loaded before a throw stays in the maps.
    try {
        LoadLayouts();
        LoadTemplateData();
        LoadCardNumSeqData();
        return true;
    } catch (...) {
        EventLog::Instance().ReportException(Tag, "加载[TriPeaks-Normal]关卡数据");
        return false;
    }
}

void TriPeaksNormalHandler::LoadLayouts() {
    const double start = Now();
    const auto files = ReadLevelFiles();
    Log::Info(Tag, "加载关卡文件:{0}", NamesOf(files));
    // Cleared even when no file was found, unlike the maps in LoadDeals, which then keep what they
    // have.
    LevelDictionary.clear();
    for (const auto& [name, text] : files)
        ReadRows<LevelData>("Normal/" + name, text, [this](LevelData level) {
            // Has to come before the store, so that a level that fails the check never gets into
            // the dictionary. Of two rows with the same number the later one stays.
            CheckPlayable(level);
            LevelDictionary[level.LevelNumber] = std::move(level);
        });
    Log::Info(Tag, "本次加载了{0}个文件,总共{1}关卡,耗时:{2}s", files.size(), LevelDictionary.size(),
              Now() - start);
}

// A downloaded file takes the place of its built-in twin only when all of it can be used.
OrderedMap<std::string, std::string> TriPeaksNormalHandler::ReadLevelFiles() {
    const double start = Now();
    auto files = ReadFolder("Normal", "无法完成数据加载");
    // Without built-in levels the download folder isn't looked at.
    if (files.empty()) return files;

    const std::filesystem::path folder =
        std::filesystem::path(ResPath::DownLoadLevelDataPath()) / "TriPeaks/Normal";
    Log::Info(Tag, "正在从下载目录[{0}]读取数据...", folder.string());
    // With an error code the folder test doesn't throw, and a folder that can't be opened gives an
    // iterator already at its end.
    std::error_code error;
    if (!std::filesystem::is_directory(folder, error)) {
        Log::Info(Tag, "下载目录[{0}]不存在", folder.string());
        return files;
    }
    // The directory iterator has no fixed order; the set sorts the paths, so that the files are
    // handled alike on every run.
    std::set<std::filesystem::path> downloaded;
    for (const auto& entry : std::filesystem::directory_iterator(folder, error))
        if (entry.path().extension() == ".txt") downloaded.insert(entry.path());
    std::vector<std::string> replaced;
    for (const std::filesystem::path& file : downloaded) {
        std::string text;
        Guard(Tag, [&] { text = FileHelper::Read(file).value_or(""); });
        // A trial run: the rows are parsed and checked, then dropped, and LoadLayouts parses the
        // chosen text again. A single bad row rejects the whole file, while a built-in file loses
        // just that row.
        if (text.empty() || !ReadRows<LevelData>(file.string(), text, CheckPlayable)) continue;
        // The name without ".txt" is what the built-in files are keyed by.
        const std::string name = file.stem().string();
        if (files.contains(name)) {
            replaced.push_back(name);
            Log::Info(Tag, "使用下载的文件[{0}]覆盖内置同名文件", name);
        }
        // A name without a built-in twin is added as one more file.
        files[name] = std::move(text);
    }
    Log::Info(Tag, "从下载目录[{0}]读取了[{1}]个文件,耗时:{2}ms", folder.string(), downloaded.size(),
              (Now() - start) * 1000);
    // Files that were only added don't lead to an event; it lists the replaced ones.
    if (replaced.empty()) return files;
    EventEntity event = CommHelper::CreateEventEntity(Tag, EventCategory::Feedback, "UseCloudLevelFile",
                                                      "TriPeaks_Normal", "使用下载的关卡");
    event.AddParameter("Files", ExtensionHelper::ToStr(replaced, "|"));
    EventLog::Instance().Info(event);
    return files;
}

// Groups each layout's templates by difficulty, which is how SelectTemplate looks them up. A group
// comes into being with its first row, so no list is ever empty; the draws rely on that.
void TriPeaksNormalHandler::LoadTemplateData() {
    LoadDeals<LevelTemplate>(
        "Template", "关卡数据模板文件", "模板", levelTemplates,
        [](Templates& layout, LevelTemplate row) { layout[row.Difficulty].push_back(std::move(row)); });
}

// Groups by template id within the layout, for SelectSeq.
void TriPeaksNormalHandler::LoadCardNumSeqData() {
    LoadDeals<CardNumSeqEntity>(
        "Seq", "牌库文件", "牌库", cardNumSeqs,
        [](Sequences& layout, CardNumSeqEntity row) { layout[row.TemplateId].push_back(std::move(row)); });
}

// Shared by templates and sequences. Record needs a constructor from a row, a LayoutId and a
// CheckFits; `add` puts the record into its layout's group.
template <class Record, class Layouts, class Add>
void TriPeaksNormalHandler::LoadDeals(const char* content, const char* filesName, const char* recordsName,
                                      Layouts& layouts, Add add) {
    const double start = Now();
    const auto files = ReadFolder(content, "无法加载数据模板");
    // Returns before the clear, so an earlier load survives.
    if (files.empty()) return;
    Log::Info(Tag, "加载{0}:{1}", filesName, NamesOf(files));
    layouts.clear();
    int count = 0;
    for (const auto& [name, text] : files)
        ReadRows<Record>(Fmt("{0}/{1}", content, name), text, [&](Record record) {
            // A record whose layout isn't loaded has nothing to be checked against and is kept.
            // One that CheckFits throws on is neither added nor counted.
            const auto layout = LevelDictionary.find(record.LayoutId);
            if (layout != LevelDictionary.end()) CheckFits(record, layout->second);
            add(layouts[record.LayoutId], std::move(record));
            ++count;
        });
    Log::Info(Tag, "本次加载了{0}个文件,总共有{1}个{2},涵盖{3}个关卡,耗时:{4}s", files.size(), count,
              recordsName, layouts.size(), Now() - start);
}

// ---- start and end of a level

LevelData TriPeaksNormalHandler::GetLevelData() {
    // Also makes sure that the fallback below has a layout to find.
    if (LevelDictionary.empty()) throw std::runtime_error("there are no levels");
    const LevelEntity* latest = GameData::Instance().GetLatestLevelConfig();
    if (!latest) throw std::runtime_error("the level table is empty");
    const int number = latest->LevelNumber;
    int layout = latest->LayoutId;
    Log::Info(Tag, "关卡[{0}]使用布局[{1}]", number, layout);
    if (!LevelDictionary.contains(layout)) {
        // The highest layout number stands in for a missing one: with 1 to 40 loaded, a request
        // for 55 gets 40.
        int last = 0;
        for (const auto& [id, level] : LevelDictionary) last = std::max(last, id);
        Log::Info(Tag, "不存在布局{0},返回布局:{1}", layout, last);
        layout = last;
    }
    LevelData level = LevelDictionary.at(layout).Clone();
    // The dictionary is keyed by layout, and several levels may share one, so the copy needs the
    // level's own number.
    level.LevelNumber = number;
    return level;
}

std::shared_ptr<ActiveLevel> TriPeaksNormalHandler::StartPlay(const GameParameters& parameters) {
    const auto started = GamePlayBase::StartPlay(parameters);
    ActiveLevel& level = *started;
    const auto& levels = GameData::Instance().LevelConfig;
    const auto config = levels.find(level.LevelNumber());
    // Deal reads the configuration for layout, guide and difficulty, so a level without one can't
    // go on.
    if (config == levels.end()) throw std::runtime_error(Fmt("找不到关卡[{0}]的配置", level.LevelNumber()));
    level.Config = config->second;
    // Play works on a fresh copy and leaves BackupData as it was. Deal comes last because it needs
    // the configuration and the save data in place.
    level.LevelData = level.BackupData.Clone();
    level.SetDefault();
    level.SaveData->TotalTime = 0;
    Deal(level);
    return started;
}

void TriPeaksNormalHandler::Deal(ActiveLevel& level) const {
    // A template or sequence already set on the level is kept, so a caller can fix the deal
    // beforehand.
    if (level.Template)
        Log::Debug(Tag, "指定了模板,布局:{0},模板:{1}", level.Template->LayoutId, level.Template->TemplateId);
    else
        level.Template = SelectTemplate(level);
    // SelectSeq reads the template, so it is asked only if there is one.
    if (level.CardNumSeq)
        Log::Debug(Tag, "指定了牌库,布局:{0},模板:{1},牌库:{2}", level.CardNumSeq->LayoutId,
                   level.CardNumSeq->TemplateId, level.CardNumSeq->SerialNo);
    else if (level.Template)
        level.CardNumSeq = SelectSeq(level);
    // Emptied before the generator gets the level, so that no keys of an earlier deal remain.
    level.KeysInAddStockCard.clear();
    level.CardNumbers = GenerateCardNumers(level);
}

void TriPeaksNormalHandler::SaveLevelData() {
    // With level 12 in the backup, level 9 isn't saved, but 12 itself is. Once there is a backup,
    // CurrentActiveLevel must be set.
    if (BackupLevelData && CurrentActiveLevel->LevelNumber() < BackupLevelData->LevelNumber) return;
    GamePlayBase::SaveLevelData();
}

void TriPeaksNormalHandler::PlayOver(const LevelCompletedData& data) {
    GamePlayBase::PlayOver(data);
    if (data.IsSucess) OpenNext(data.Level.LevelNumber);
}

void TriPeaksNormalHandler::OpenNext(int wonLevel) const {
    const int next = wonLevel + 1;
    // The player's level only goes up: winning 7 again at level 12 asks for 8 and changes nothing.
    // The next number must also be in both maps.
    if (UserInfo::Instance().Level() < next && LevelDictionary.contains(next) &&
        GameData::Instance().LevelConfig.contains(next))
        UserInfo::Instance().SetLevel(next);
}

// OpenNext leaves the level alone after the last win, so being at the last level doesn't show that
// it is won; the save data has to say so. That may be with the level in play or with the backup.
bool TriPeaksNormalHandler::HasWonAll() const {
    const int level = UserInfo::Instance().Level();
    if (!GameData::Instance().IsAtLastLevel()) return false;
    const auto isWon = [level](int number, const LevelSaveData& data) {
        return number == level && data.EverWon;
    };
    return (CurrentActiveLevel && isWon(CurrentActiveLevel->LevelNumber(), *CurrentActiveLevel->SaveData)) ||
           (BackupLevelData && isWon(BackupLevelData->LevelNumber, *BackupLevelData->SaveData));
}

// ---- the deal

std::optional<LevelTemplate> TriPeaksNormalHandler::SelectTemplate(ActiveLevel& level) const {
    const auto found = levelTemplates.find(level.Config.LayoutId);
    // No template makes GenerateCardNumers report it and shuffle a deck.
    if (found == levelTemplates.end()) return std::nullopt;
    const Templates& templates = found->second;
    if (level.Config.HasGuide()) {
        Log::Info(Tag, "当前为引导关卡,引导类型:{0}", ExtensionHelper::ToStr(level.Config.GuideTypeList));
        // A guide level gets its first guide template every time, without a draw and without
        // marking it as used.
        if (const auto guides = templates.find(LevelDifficulty::Guide); guides != templates.end())
            return guides->second.front();
        Log::Info(Tag, "没有配置引导模板");
    }

    std::set<int>& used = level.SaveData->UsedTemplateIds;
    const LevelDifficulty difficulty = DrawDifficulty(level.Config.Difficulties);
    if (const auto drawn = templates.find(difficulty); drawn != templates.end()) {
        if (const LevelTemplate* unused = TakeUnused(drawn->second, used)) return *unused;
        Forget(used, drawn->second);
        // Can't be null: Forget has just released every id of this list, and the list isn't empty.
        return *TakeUnused(drawn->second, used);
    }
    Log::Debug(Tag, "没有配置难度为[{0}]的模板", difficulty);
    // No template has the drawn difficulty, so the others serve. The first round respects what was
    // used, the second starts after clearing it all. Both leave out guide templates, so a layout
    // that has nothing else ends with none.
    for (const bool again : {false, true}) {
        if (again) {
            used.clear();
            Log::Info(Tag, "模板全部已使用过,清除使用记录");
        }
        for (const auto& [other, list] : templates)
            if (other != LevelDifficulty::Guide)
                if (const LevelTemplate* unused = TakeUnused(list, used)) return *unused;
    }
    return std::nullopt;
}

std::optional<CardNumSeqEntity> TriPeaksNormalHandler::SelectSeq(const ActiveLevel& level) const {
    const auto layout = cardNumSeqs.find(level.Template->LayoutId);
    if (layout == cardNumSeqs.end()) return std::nullopt;
    const auto sequences = layout->second.find(level.Template->TemplateId);
    if (sequences == layout->second.end()) return std::nullopt;
    const int count = static_cast<int>(sequences->second.size()), chosen = Dice().Between(0, count - 1);
    CardNumSeqEntity sequence = sequences->second[chosen].Clone();
    // Set on the copy, so the loaded sequence keeps its own offset. A guide's cards aren't shifted
    // by chance; other deals draw one of 13 offsets.
    sequence.Offset = level.Template->Difficulty == LevelDifficulty::Guide ? 0 : Dice().Between(0, 12);
    Log::Debug(Tag, "模板[{0}]牌库数:{1},随机数:{2},选择的牌库:{3}", level.Template->TemplateId, count,
               chosen, sequence.SerialNo);
    return sequence;
}

std::vector<int> TriPeaksNormalHandler::GenerateCardNumers(ActiveLevel& level) const {
    const std::string number = std::to_string(level.LevelNumber());
    if (!level.Template) {
        Log::Error(Tag, "关卡[{0}]无可用模板", number);
        Report("NoTemplate", number, "获取模板失败");
    } else {
        try {
            // An empty result falls through to the shuffled deck like a failure does, but without
            // a report here.
            if (auto numbers = FillTemplate(level); !numbers.empty()) return numbers;
        } catch (const std::exception& error) {
            Log::Error(Tag, "填充模板数据失败,{0}", error.what());
            Report("FillTemplateFailed",
                   Fmt("{0}-{1}-{2}", number, level.Template->LayoutId, level.Template->TemplateId),
                   "填充数据失败");
        }
    }
    std::vector<int> deck = CardNumbers::GenerateDeckNumbers(1);
    CommHelper::RandomSort(deck);
    return deck;
}

std::vector<int> TriPeaksNormalHandler::FillTemplate(ActiveLevel& level) const {
    Log::Info(Tag, "布局:{0},模板:{1},难度:{2},分组数:{3},牌库:{4}", level.Template->LayoutId,
              level.Template->TemplateId, level.Template->Difficulty, level.Template->Groups.size(),
              level.CardNumSeq ? std::to_string(level.CardNumSeq->SerialNo) : "");
    CardNumberGenerator generator(level);
    // False goes with a sequence that was picked or given, true with one generated below.
    if (level.CardNumSeq) return generator.Generate(*level.CardNumSeq, false);
    Log::Info(Tag, "没有可选的牌库,自动生成当前关卡的牌库");
    // Kept on the level, so a further Deal reuses it while it is set. The lambda names a reference
    // as its return type because it would otherwise copy the routes at each call.
    level.CardNumSeq = generator.GenerateSeq(
        [](int cardCount) -> const auto& { return GameData::Instance().GetCombinationRoutes(cardCount); });
    return generator.Generate(*level.CardNumSeq, true);
}

void TriPeaksNormalHandler::Report(const char* subCategory, const std::string& thirdCategory,
                                   const char* remark) const {
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(Tag, EventCategory::Feedback, subCategory, thirdCategory, remark));
}

}  // namespace Game
