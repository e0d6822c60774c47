#pragma once

#include <algorithm>
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "framework/core/state/Singleton.h"

namespace ZLKIT::SocialPlatform {

struct Achievement {
    std::string id;
    bool completed = false;
};

// The device's own service for games: signing in and achievements. There is none here; a version for a device that has
// one fills these in.
struct Service {
    std::function<bool()> isAuthenticated = [] { return false; };
    std::function<void(std::function<void(bool success)> answer)> authenticate = [](const auto& answer) {
        answer(false);
    };
    std::function<void(std::function<void(std::vector<Achievement> all)> answer)> loadAchievements =
        [](const auto& answer) { answer({}); };

    static inline Service& Current() {
        static Service current;
        return current;
    }
};

// Signs the player in and knows the achievements. It reports none itself.
class Manager : public Common::Singleton<Manager> {
public:
    static bool IsAvailable() { return false; }
    static bool IsAuthenticated() { return Service::Current().isAuthenticated(); }

    void Auth(std::function<void(bool success)> callback) {
        Service::Current().authenticate([self = Engine::Ref<Manager>(this), callback](bool success) {
            if (success && self) self->LoadAchievements();
            if (callback) callback(success);
        });
    }
    // Of several loads, the last answer counts.
    void LoadAchievements() {
        isBusy_ = true;
        Service::Current().loadAchievements([self = Engine::Ref<Manager>(this)](std::vector<Achievement> all) {
            if (!self) return;
            self->m_Achievements = std::move(all);
            self->isBusy_ = false;
        });
    }
    bool IsAchievementBusy() const { return isBusy_; }
    // Nothing until they are loaded.
    const std::optional<std::vector<Achievement>>& Achievements() const { return m_Achievements; }
    const Achievement* FindAchievementByID(const std::string& id) const {
        if (!m_Achievements) return nullptr;
        const auto found = std::ranges::find(*m_Achievements, id, &Achievement::id);
        return found == m_Achievements->end() ? nullptr : &*found;
    }
    std::vector<std::string> GetCompleteAchievements() const {
        std::vector<std::string> ids;
        for (const Achievement& achievement : m_Achievements.value_or(std::vector<Achievement>())) {
            if (achievement.completed) ids.push_back(achievement.id);
        }
        return ids;
    }
    bool ReportAchievements(const std::vector<std::string>& ids) { return false; }
    void ShowAchievementUI() {}
    void ResetAchievements() {}
    void SignOut() {}

private:
    std::optional<std::vector<Achievement>> m_Achievements;
    bool isBusy_ = false;
};

}  // namespace ZLKIT::SocialPlatform
