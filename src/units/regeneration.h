// How much health a unit regains: at intervals while it is alive, and with each hit and each kill. Hits of skills count
// as `hit` and as `skillHit`.
//
// The amount is bonus + factor × damage for hits, and bonus + factor × the unit's maximum health otherwise.
#pragma once

#include "engine/event.h"

class Regeneration {
public:
    class Data {
    public:
        Data() = default;
        Data(float factor, float bonus) { Reset(factor, bonus); }
        Data(const Data& source) { Reset(source); }
        Data& operator=(const Data& source)
        {
            Reset(source);
            return *this;
        }

        Event<Data&> onChange; // raised separately for factor and bonus

        float factor() const { return _factor; }
        float bonus() const { return _bonus; }
        void SetFactor(float value) { Set(_factor, value); }
        void SetBonus(float value) { Set(_bonus, value); }
        void Reset(float factor, float bonus)
        {
            SetFactor(factor);
            SetBonus(bonus);
        }
        void Reset(const Data& source) { Reset(source._factor, source._bonus); }

    private:
        void Set(float& field, float value)
        {
            if (field == value) return;
            field = value;
            onChange.Raise(*this);
        }

        float _factor = 0, _bonus = 0;
    };

    // Assigning copies the values, but not the listeners.
    Data live, hit, kill, skillHit;

    void Reset(const Data& live, const Data& hit, const Data& kill, const Data& skillHit)
    {
        this->live.Reset(live);
        this->hit.Reset(hit);
        this->kill.Reset(kill);
        this->skillHit.Reset(skillHit);
    }
    void Reset(const Regeneration& source) { Reset(source.live, source.hit, source.kill, source.skillHit); }
};
