#pragma once

namespace protos {
class Match3FinishResponse;
class StartupResponse;
}  // namespace protos

namespace Game {

// Keeps the books on the arcade with the game server. On a device without one there is no arcade, but for
// trying it out, and nobody hears of it.
class ArcadeReferee {
public:
    static ArcadeReferee& Instance();
    // What the server says: once a level has ended, and at the start, which is newer than all that is kept.
    static void Take(const protos::Match3FinishResponse& answer);
    static void Take(const protos::StartupResponse& told);

    // Whether blue candies have filled their bin, and its tokens wait to be handed over.
    virtual bool IsDue() const = 0;
    // They are the player's from now on. How many.
    virtual int Pay() = 0;

    // The table has changed, or tokens were dropped or won; see ArcadeManager. The server hears of it, if in
    // the next run of the game.
    virtual void Tell() = 0;

protected:
    ~ArcadeReferee() = default;
};

}  // namespace Game
