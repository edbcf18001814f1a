/*
 * Loads the TriPeaks levels of the normal mode and deals them. LoadLevelData fills three tables
 * from text files: layouts by number, templates by layout and difficulty, card sequences by layout
 * and template. StartPlay lets the base class set up the level, then chooses a template, a
 * sequence that belongs to it and at last the card numbers, each step building on the one before.
 * Where a sequence is lacking one is generated, and without a template a shuffled deck is dealt.
 * PlayOver moves the player on after a win.
 */
#include "game/modes/tri_peaks_normal_handler.h"

#include <algorithm>
#include <filesystem>
#include <numeric>

#include "engine/basics/guard.h"
#include "framework/core/event_log.h"
#include "framework/core/extension_helper.h"
#include "framework/core/file_helper.h"
#include "framework/core/resource_helper.h"
#include "game/cards/card_numbers.h"
#include "game/data/comm_helper.h"
#include "game/data/game_data.h"
#include "game/data/res_path.h"
#include "game/data/user_info.h"
#include "game/modes/card_number_generator.h"

namespace Game {

namespace {

constexpr const char* Tag = "TriPeaksNormalHandler";

std::string BuiltInFolder(const char* content) {
    return std::string(ResPath::LevelDataRootDir) + "TriPeaks/" + content;
}

// One record a row. A row that can't be used is reported, the others stay; false if there is such a row.
template <class Record, class Take>
bool ReadRows(const std::string& file, const std::string& text, Take take) {
    bool isWhole = true;
    int number = 0;
    for (const std::string& row : ExtensionHelper::SplitFields(text, '\n')) {
        // Counted before blank rows are skipped, so the log names the row's true place in the
        // file.
        ++number;
        if (Trim(row).empty()) continue;
        try {
            // The taker runs inside the try as well: a row that parses but is refused by it is
            // reported in the same way.
            take(Record(row));
        } catch (const std::exception& error) {
            Log::Error(Tag, "{0}:{1}: {2}", file, number, error.what());
            isWhole = false;
        }
    }
    return isWhole;
}

std::vector<SourceItem<std::string>> ReadFolder(const char* content) {
    const std::string folder = BuiltInFolder(content);
    auto files = ResourceHelper::LoadTextAssets(folder);
    if (files.empty())
        Log::Error(Tag, "目录{0}不存在或为空目录,无法完成数据加载", folder);
    else
        Log::Info(Tag, "从目录[{0}]读取了[{1}]个文件", folder, files.size());
    return files;
}

// From a random place on round the list: the first template that has not been dealt yet.
const LevelTemplate* TakeUnused(const std::vector<LevelTemplate>& templates, std::set<int>& used) {
    // The lists are built by push_back, so none that is looked up is empty. With five templates
    // and start 3 the order is 3, 4, 0, 1, 2.
    const size_t count = templates.size(), start = Dice().Between(0, static_cast<int>(count) - 1);
    // The insert is both test and mark: it succeeds only for an id not yet used, which counts as
    // used from then on.
    for (size_t i = 0; i < count; ++i)
        if (const LevelTemplate& found = templates[(start + i) % count]; used.insert(found.TemplateId).second)
            return &found;
    return nullptr;
}

void Forget(std::set<int>& used, const std::vector<LevelTemplate>& templates) {
    // Only the ids of this list are given back; those of other difficulties stay used.
    for (const LevelTemplate& levelTemplate : templates) used.erase(levelTemplate.TemplateId);
}

LevelDifficulty DrawDifficulty(const std::vector<int>& weights) {
    const int total = std::accumulate(weights.begin(), weights.end(), 0);
    // Weights 0, 30, 50, 20, 0 add up to 100. A place of 45 passes the 0, passes the 30 with 15
    // left and stops at the 50, which is difficulty 3, Normal. The place stays at 1 or more, so
    // the loop can't stop at a weight of 0.
    int place = Dice().Between(1, std::max(total, 1)), difficulty = 1;
    for (const int weight : weights) {
        if (weight >= place) break;
        place -= weight;
        ++difficulty;
    }
    return static_cast<LevelDifficulty>(difficulty);
}

}  // namespace

// ---- loading

bool TriPeaksNormalHandler::LoadLevelData() {
    // Emptied first, so that loading again leaves nothing from before.
    LevelDictionary.clear();
    levelTemplates.clear();
    cardNumSeqs.clear();
    LoadLayouts();
    LoadTemplateData();
    LoadCardNumSeqData();
    // Layouts alone decide, since a level can be dealt without loaded templates or sequences.
    return !LevelDictionary.empty();
}

void TriPeaksNormalHandler::LoadLayouts() {
    for (const auto& [name, text] : ReadLevelFiles())
        ReadRows<LevelData>("Normal/" + name, text, [this](LevelData level) {
            // Throws for a layout that can't be played, which keeps it out of the table.
            CheckPlayable(level);
            // A layout number that comes up again replaces the earlier layout.
            LevelDictionary[level.LevelNumber] = std::move(level);
        });
}

// By name. A downloaded file takes the place of its built-in twin only when all of it can be used.
std::map<std::string, std::string> TriPeaksNormalHandler::ReadLevelFiles() {
    std::map<std::string, std::string> files;
    for (auto& file : ReadFolder("Normal")) files[file.Key] = std::move(file.Value);

    const std::filesystem::path folder =
        std::filesystem::path(ResPath::DownLoadLevelDataPath()) / "TriPeaks/Normal";
    std::vector<std::string> replaced;
    // With an error code passed in, a missing folder gives no entries instead of an exception.
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(folder, none)) {
        if (entry.path().extension() != ".txt") continue;
        std::string text;
        Guard(Tag, [&] { text = FileHelper::Read(entry.path()).value_or(""); });
        // Every row is tried before the file is accepted, and one bad row drops the file, so a
        // built-in twin stays in force. The parsed rows are thrown away; LoadLayouts reads the
        // text again.
        if (text.empty() || !ReadRows<LevelData>(entry.path().string(), text, CheckPlayable)) continue;
        const std::string name = entry.path().stem().string();
        // A download without a twin is used too, but only replacements are reported.
        if (files.contains(name)) replaced.push_back(name);
        files[name] = std::move(text);
    }
    if (replaced.empty()) return files;
    // A directory is listed in no fixed order; once sorted, the same files give the same report.
    std::sort(replaced.begin(), replaced.end());
    EventEntity event = CommHelper::CreateEventEntity(Tag, EventCategory::Feedback, "UseCloudLevelFile",
                                                      "TriPeaks_Normal", "使用下载的关卡");
    event.AddParameter("Files", ExtensionHelper::ToStr(replaced, "|"));
    EventLog::Instance().Info(event);
    return files;
}

void TriPeaksNormalHandler::LoadTemplateData() {
    for (const auto& file : ReadFolder("Template"))
        ReadRows<LevelTemplate>("Template/" + file.Key, file.Value, [this](LevelTemplate levelTemplate) {
            // SelectTemplate looks up the layout first, then the drawn difficulty.
            levelTemplates[levelTemplate.LayoutId][levelTemplate.Difficulty].push_back(
                std::move(levelTemplate));
        });
}

void TriPeaksNormalHandler::LoadCardNumSeqData() {
    for (const auto& file : ReadFolder("Seq"))
        ReadRows<CardNumSeqEntity>("Seq/" + file.Key, file.Value, [this](CardNumSeqEntity sequence) {
            // Several sequences may belong to one template; SelectSeq picks among them.
            cardNumSeqs[sequence.LayoutId][sequence.TemplateId].push_back(std::move(sequence));
        });
}

// ---- start and end of a level

LevelData TriPeaksNormalHandler::GetLevelData() {
    if (LevelDictionary.empty()) throw std::runtime_error("there are no levels");
    const int number = UserInfo::Instance().Level();
    // The player's level and the layout are numbered apart: the config leads from one to the
    // other, and at throws for a level it doesn't have.
    int layout = GameData::Instance().LevelConfig.at(number).LayoutId;
    Log::Info(Tag, "关卡[{0}]使用布局[{1}]", number, layout);
    if (!LevelDictionary.contains(layout)) {
        // The highest layout stands in for a missing one: with layouts 1 to 40, a request for 57
        // gets 40.
        int last = 0;
        for (const auto& [id, level] : LevelDictionary) last = std::max(last, id);
        Log::Info(Tag, "不存在布局{0},返回布局:{1}", layout, last);
        layout = last;
    }
    // A clone, because the number is overwritten below with the player's level, while the table
    // has to keep the layout's own.
    LevelData level = LevelDictionary.at(layout).Clone();
    level.LevelNumber = number;
    return level;
}

std::shared_ptr<ActiveLevel> TriPeaksNormalHandler::StartPlay(const GameParameters& parameters) {
    // The base reuses the object when the same level is started again, so what the last play left
    // in it has to be set anew below.
    const auto started = GamePlayBase::StartPlay(parameters);
    ActiveLevel& level = *started;
    const auto& levels = GameData::Instance().LevelConfig;
    const auto config = levels.find(level.LevelNumber());
    if (config == levels.end()) throw std::runtime_error(Fmt("找不到关卡[{0}]的配置", level.LevelNumber()));
    level.Config = config->second;
    // The base has given both copies the same card records. Cloning keeps BackupData as it was,
    // whatever play does to the cards.
    level.LevelData = level.BackupData.Clone();
    level.SetDefault();
    level.SaveData->TotalTime = 0;
    // The base has just set Template to what the starter passed, so a replay without one draws
    // again.
    if (!level.Template) level.Template = SelectTemplate(level);
    // SelectSeq reads the template, so this step has to come after it and is left out without one.
    if (!level.CardNumSeq && level.Template) level.CardNumSeq = SelectSeq(level);
    level.KeysInAddStockCard.clear();
    // Comes last, since it works from the template and sequence chosen above.
    level.CardNumbers = GenerateCardNumers(level);
    return started;
}

void TriPeaksNormalHandler::SaveLevelData() {
    // Playing an old level again must not push out the progress of a later one: with a backup of
    // level 20, level 12 is not saved.
    if (BackupLevelData && CurrentActiveLevel->LevelNumber() < BackupLevelData->LevelNumber) return;
    GamePlayBase::SaveLevelData();
}

void TriPeaksNormalHandler::PlayOver(const LevelCompletedData& data) {
    GamePlayBase::PlayOver(data);
    const int next = data.Level.LevelNumber + 1;
    // The player only moves forward: at level 12, winning level 8 makes next 9, and nothing
    // changes.
    if (data.IsSucess && UserInfo::Instance().Level() < next && LevelDictionary.contains(next) &&
        GameData::Instance().LevelConfig.contains(next))
        UserInfo::Instance().SetLevel(next);
}

// ---- the deal

std::optional<LevelTemplate> TriPeaksNormalHandler::SelectTemplate(ActiveLevel& level) const {
    const auto found = levelTemplates.find(level.Config.LayoutId);
    if (found == levelTemplates.end()) return std::nullopt;
    const Templates& templates = found->second;
    // The first guide template is taken without being marked as used.
    if (level.Config.HasGuide())
        if (const auto guides = templates.find(LevelDifficulty::Guide); guides != templates.end())
            return guides->second.front();

    // Part of the save data, so the templates already dealt are remembered over plays and saved
    // with the progress.
    std::set<int>& used = level.SaveData->UsedTemplateIds;
    if (const auto drawn = templates.find(DrawDifficulty(level.Config.Difficulties));
        drawn != templates.end()) {
        if (const LevelTemplate* unused = TakeUnused(drawn->second, used)) return *unused;
        // All templates of this difficulty have been dealt. Once their ids are forgotten the
        // second call is bound to find one, so its result can be dereferenced.
        Forget(used, drawn->second);
        return *TakeUnused(drawn->second, used);
    }
    // There is no template of the drawn difficulty. The first round looks for an unused one of
    // another, the second does so after forgetting all ids. Only a layout with nothing but guide
    // templates gets past both.
    for (const bool again : {false, true}) {
        if (again) used.clear();
        for (const auto& [difficulty, list] : templates)
            if (difficulty != LevelDifficulty::Guide)
                if (const LevelTemplate* unused = TakeUnused(list, used)) return *unused;
    }
    return std::nullopt;
}

std::optional<CardNumSeqEntity> TriPeaksNormalHandler::SelectSeq(const ActiveLevel& level) const {
    // The template must be set; StartPlay checks that before the call.
    const auto layout = cardNumSeqs.find(level.Template->LayoutId);
    if (layout == cardNumSeqs.end()) return std::nullopt;
    const auto sequences = layout->second.find(level.Template->TemplateId);
    if (sequences == layout->second.end()) return std::nullopt;
    // Cloned, so that the offset set below doesn't reach the loaded sequence.
    CardNumSeqEntity sequence = Dice().Pick(sequences->second).Clone();
    // One of 13 offsets, 0 to 12; guide templates stay at 0.
    sequence.Offset = level.Template->Difficulty == LevelDifficulty::Guide ? 0 : Dice().Between(0, 12);
    return sequence;
}

std::vector<int> TriPeaksNormalHandler::GenerateCardNumers(ActiveLevel& level) const {
    const std::string number = std::to_string(level.LevelNumber());
    if (!level.Template) {
        Log::Error(Tag, "关卡[{0}]无可用模板", number);
        Report("NoTemplate", number, "获取模板失败");
    } else {
        try {
            // An empty result goes on to the shuffled deck like a failure, but without a report.
            if (auto numbers = FillTemplate(level); !numbers.empty()) return numbers;
        } catch (const std::exception& error) {
            Log::Error(Tag, "填充模板数据失败,{0}", error.what());
            Report("FillTemplateFailed",
                   Fmt("{0}-{1}-{2}", number, level.Template->LayoutId, level.Template->TemplateId),
                   "填充数据失败");
        }
    }
    // Reached without a template, after an exception or when no numbers came back: the level still
    // gets cards, though fitted to no template.
    std::vector<int> deck = CardNumbers::GenerateDeckNumbers(1);
    CommHelper::RandomSort(deck);
    return deck;
}

std::vector<int> TriPeaksNormalHandler::FillTemplate(ActiveLevel& level) const {
    CardNumberGenerator generator(level);
    if (level.CardNumSeq) return generator.Generate(*level.CardNumSeq, false);
    Log::Info(Tag, "没有可选的牌库,自动生成当前关卡的牌库");
    // The new sequence is stored in the level first, and then a second generator is built on the
    // level in that state. The lambda returns const auto& so that the routes are not copied.
    level.CardNumSeq = generator.GenerateSeq(
        [](int cardCount) -> const auto& { return GameData::Instance().GetCombinationRoutes(cardCount); });
    return CardNumberGenerator(level).Generate(*level.CardNumSeq, true);
}

void TriPeaksNormalHandler::Report(const char* subCategory, const std::string& thirdCategory,
                                   const char* remark) const {
    EventLog::Instance().Info(
        CommHelper::CreateEventEntity(Tag, EventCategory::Feedback, subCategory, thirdCategory, remark));
}

}  // namespace Game
