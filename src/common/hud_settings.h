// Settings for what is shown above figures in battle: damage numbers, health bars, countdowns and particles.
#pragma once

#include "common/fx_attachment.h"
#include "data/world_settings.h"
#include "engine/curve.h"
#include "engine/scene_object.h"

class HudSettings : public WorldSettingsOf<HudSettings> {
    CLASS(HudSettings, WorldSettings)
    FIELDS(floatingDamage, healthBar, buffTimer, stateParticle)

    struct TextStyle {
        FIELDS(color, fontSize)
        Color color{0, 1, 0, 1};
        int fontSize = 35;
    };
    // A label that moves, changes its size and fades. Its curves run from 0 to 1 over its lifetime.
    struct FloatingLabel {
        FIELDS(prefab, poolInitialSize, poolMinimumSize, poolAllocationSize, positionCurve, alphaCurve, scaleCurve)
        Ref<SceneObject> prefab;
        int poolInitialSize = 100;   // labels created before the battle
        int poolAllocationSize = 30; // the most labels created in one frame
        int poolMinimumSize = 10;    // if fewer unused labels are left, another one is created
        Curve positionCurve{{{0, 0}, {0.5f, 0.8f}, {1, 1}}};
        Curve alphaCurve{{{0, 1}, {0.7f, 0.5f}, {1, 0}}};
        Curve scaleCurve{{{0, 1}, {0.3f, 2}, {1, 1}}};
    };
    struct FloatingDamage : FloatingLabel {
        using Setting = TextStyle;
        struct Faction {
            FIELDS(damage, damage_CRITICAL, heal, heal_CRITICAL)
            Setting damage, damage_CRITICAL, heal, heal_CRITICAL;
        };
        FIELDS_OF(FloatingLabel, duration, ally, enemy, useFloatingDamageByBuff)
        float duration = 1;                   // seconds
        Faction ally;                         // for the player's units
        Faction enemy;                        // for all other units
        bool useFloatingDamageByBuff = false; // also show the damage of buffs
    };
    struct HealthBar {
        struct Setting {
            FIELDS(speed)
            float speed = 1; // of the bar that follows the health slowly, in bar lengths per second
        };
        struct Prefabs {
            FIELDS(healthBarAlly, healthBarAlly_LARGE, healthBarEnemy, healthBarEnemy_LARGE)
            Ref<SceneObject> healthBarAlly, healthBarAlly_LARGE, healthBarEnemy, healthBarEnemy_LARGE;
        };
        FIELDS(settings, prefab)
        Setting settings;
        Prefabs prefab;
    };
    struct BuffTimer : FloatingLabel {
        using Setting = TextStyle;
        FIELDS_OF(FloatingLabel, travelDistance, deathSentence)
        float travelDistance = 1; // distance that the label rises in 1/60 s, multiplied by positionCurve
        Setting deathSentence;
    };

    FloatingDamage floatingDamage;
    HealthBar healthBar;
    BuffTimer buffTimer;
    std::vector<FXAttachment> stateParticle; // each is shown while a figure is in its `state`
};
