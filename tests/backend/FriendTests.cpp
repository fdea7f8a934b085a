/*
 * Checks how two players become friends, by invitation, link, social network or directly, and what
 * follows: who is suggested, who can be attacked and which referrals are paid. FriendTest starts
 * ann and ben, builds the requests and turns a friends list into one line of text, so that a
 * single comparison covers all four groups. Where a test needs hundreds of players, it goes to
 * Friendships or the database directly and leaves the game's requests for the step that matters.
 */
#include "protocol/attack.pb.h"
#include "protocol/friends.pb.h"
#include "protocol/primitives.pb.h"
#include "protocol/profile.pb.h"
#include "protocol/routes/AttackRoutes.h"
#include "protocol/routes/ConfigurationRoutes.h"
#include "protocol/routes/FriendsRoutes.h"
#include "protocol/routes/ProfileRoutes.h"
#include "tests/backend/GameServerTest.h"

namespace Backend {
namespace {

struct FriendTest : GameServerTest {
    FriendTest() {
        ann.Start();
        ben.Start();
    }

    static std::string Ids(const google::protobuf::RepeatedPtrField<protos::PublicProfile>& profiles) {
        std::string ids;
        // A space follows each id, also the last one, so the expected texts end with a space after
        // a name.
        for (const protos::PublicProfile& profile : profiles) ids += profile.player_id() + ' ';
        return ids;
    }
    // "friends / pending / invited / suggested"
    static std::string Of(const protos::FriendsList& list) {
        // A player with ben as the only friend gives "ben / / / ", and one to whom he is merely
        // suggested gives "/ / / ben ".
        return Ids(list.friends()) + "/ " + Ids(list.pending()) + "/ " + Ids(list.invited()) + "/ " +
               Ids(list.suggested());
    }
    static std::string Of(TestGame& game) { return Of(game.Ask(FriendsRoutes::Get)); }

    protos::InviteFriendRequest Wish(const std::string& id) {
        protos::InviteFriendRequest request;
        request.set_player_id(id);
        return request;
    }
    protos::AcceptFriendRequest Decide(const std::string& id, bool isAccepted) {
        protos::AcceptFriendRequest request;
        request.set_player_id(id);
        request.set_accept(isAccepted);
        return request;
    }
    protos::LinkPlayerToInviter LinkOf(const std::string& id) {
        protos::LinkPlayerToInviter link;
        link.set_inviter_id(id);
        // The two functions named Of in this struct hide the inherited one, so it has to be called
        // by its full name.
        link.set_inviter_code(GameServerTest::Of(id).code);
        return link;
    }
    // Who has come by Ann's link wins a level.
    void LetCome(const std::string& id, TestGame& game, int level) {
        // Sets the player one level lower and lets the win do the rest: 15 is reached from 14.
        // Whether a referral counts is decided when a level is won, so setting the level alone
        // wouldn't do.
        Change(id, [&](GamePlayer& player) { player.matchLevel = level - 1; });
        game.StartLevel();
        game.Win();
    }
    static std::pair<int, int> Counts(const protos::PlayerReferrals& referrals) {
        return {referrals.eligible_invites(), referrals.claimed_invites()};
    }

    TestGame ann{server, "ann"}, ben{server, "ben"};
};

TEST_F(FriendTest, PlayersInviteWhomTheyAreSuggested) {
    EXPECT_EQ(Of(ann), "/ / / ben ");
    EXPECT_EQ(Of(ann.Ask(FriendsRoutes::Invite, Wish("ben"))), "/ / ben / ");
    EXPECT_EQ(Of(ben), "/ ann / / ");
    // A refusal takes the wish away and leaves no mark: ann is suggested to ben again and may ask
    // once more.
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::Accept, Decide("ann", false))), "/ / / ann ");
    EXPECT_NE(ben.ErrorOf(FriendsRoutes::Accept, Decide("ann", true)), "") << "nobody asks any more";

    ann.Ask(FriendsRoutes::Invite, Wish("ben"));
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::Accept, Decide("ann", true))), "ann / / / ");
    EXPECT_EQ(Of(ann), "ben / / / ");
    // In turn: a friend already, the player herself, somebody without an account, and no id.
    for (const char* nobody : {"ben", "ann", "eve", ""})
        EXPECT_NE(ann.ErrorOf(FriendsRoutes::Invite, Wish(nobody)), "") << nobody;
}

TEST_F(FriendTest, TwoWhoAskEachOtherAgree) {
    ann.Ask(FriendsRoutes::Invite, Wish("ben"));
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::Invite, Wish("ann"))), "ann / / / ");
    // Accepting a wish that has already led to friendship is answered with the list, whereas
    // accepting one that was refused is an error.
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::Accept, Decide("ann", true))), "ann / / / ") << "his list is older";
}

TEST_F(FriendTest, TenPlayersAtMostAreSuggestedWhoHaveComeAboutAsFar) {
    Change("ann", [](GamePlayer& player) { player.matchLevel = 50; });
    // Makes 31 players at levels 10, 13 and so on up to 100. From 50 the nearest are 49, 52, 46
    // and 55, at distances 1, 2, 4 and 5, and the tenth is 64 at distance 14. Ben isn't among
    // them.
    for (int level = 10; level <= 100; level += 3) {
        GamePlayer other = server.World().players.Make({"t", "p" + std::to_string(level)});
        other.matchLevel = level;
        server.World().players.Save(other);
    }
    EXPECT_EQ(Of(ann), "/ / / p49 p52 p46 p55 p43 p58 p40 p61 p37 p64 ");
}

TEST_F(FriendTest, WhoAreFriendsOfTheSocialNetworkAreFriendsHere) {
    // A game may say so without having done it.
    protos::ProfileFacebookLinkRequest claim;
    // A game's own word about its account isn't enough. What counts is a row in identities, which
    // signIn writes below.
    claim.set_facebook_id("f-ann");
    ann.Ask(ProfileRoutes::LinkFacebook, claim);
    const auto signIn = [&](const char* id) {
        database.Run("INSERT INTO identities VALUES ('t', 'facebook', ?, '', ?)",
                     {"f-" + std::string(id), id});
    };
    protos::InviteFacebookFriends request;
    // Her own id, ben's, one that nobody has signed in with, and an empty one. The last two are
    // passed over without an error.
    for (const char* id : {"f-ann", "f-ben", "f-eve", ""}) request.add_facebook_ids(id);
    signIn("ben");
    EXPECT_EQ(Of(ann.Ask(FriendsRoutes::InviteFacebookFriends, request)), "/ / / ben ")
        << "she hasn't signed in there";
    // Now both have signed in, and the same request makes them friends without either having to
    // agree.
    signIn("ann");
    EXPECT_EQ(Of(ann.Ask(FriendsRoutes::InviteFacebookFriends, request)), "ben / / / ");

    // 300 more who have signed in would be enough to fill the list, yet eve still has to find a
    // place afterwards.
    for (int i = 0; i < 300; ++i) {
        const std::string id = std::to_string(i);
        signIn(id.c_str());
        request.add_facebook_ids("f-" + id);
    }
    ann.Ask(FriendsRoutes::InviteFacebookFriends, request);
    EXPECT_FALSE(server.World().friendships.Begin({"t", "eve"}, "ann").IsRefusal())
        << "there is room for others";
}

TEST_F(FriendTest, HoweverManyStrangersKnowALinkThereIsRoomForAFriend) {
    const Friendships& all = server.World().friendships;
    // Links fill no more than 150 places, although a player can have 200 friends, so strangers who
    // know the link leave 50 for others.
    for (int i = 0; i < 300; ++i) all.BeginByLink({"t", "p" + std::to_string(i)}, "ann");
    EXPECT_EQ(all.Of({"t", "ann"}).size(), 150u);
    // With the places for links taken, ben's link becomes a wish that ann has to accept. The
    // referral is counted all the same once he reaches level 15, before she has decided.
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::LinkPlayerToInviter, LinkOf("ann"))), "/ / ann / ") << "she decides";
    LetCome("ben", ben, 15);
    EXPECT_EQ(Counts(ann.Ask(FriendsRoutes::Get).referrals()), std::pair(1, 0)) << "he has come all the same";
    ann.Ask(FriendsRoutes::Accept, Decide("ben", true));
    EXPECT_TRUE(all.Are({"t", "ben"}, "ann"));
}

TEST_F(FriendTest, NobodyHasMoreFriendsThanAnybodyNeeds) {
    const Friendships& all = server.World().friendships;
    // Of 300 who try, 200 become friends, and the rest find no room.
    for (int i = 0; i < 300; ++i) all.Begin({"t", "p" + std::to_string(i)}, "ann");
    EXPECT_EQ(all.Of({"t", "ann"}).size(), 200u);
    ben.Ask(FriendsRoutes::Invite, Wish("ann"));
    // ann's list is full, so she can't accept. The wish isn't lost by the failed attempt and can
    // be accepted when there is room.
    EXPECT_NE(ann.ErrorOf(FriendsRoutes::Accept, Decide("ben", true)), "");
    EXPECT_EQ(Of(ben), "/ / ann / ") << "it still waits";
}

TEST_F(FriendTest, HoweverManyAskOrNeverAnswerThereIsRoomForAFriend) {
    // Writes 300 wishes to ben and 300 from ann straight into the table, more than the 200 that
    // either list shows.
    for (int i = 0; i < 300; ++i) {
        const std::string stranger = "p" + std::to_string(i);
        database.Run("INSERT INTO friend_invites VALUES ('t', ?, 'ben', ?), ('t', 'ann', ?, ?)",
                     {stranger, i, stranger, i});
    }
    ann.Ask(FriendsRoutes::Invite, Wish("ben"));
    EXPECT_EQ(server.World().friendships.Asking({"t", "ben"}).size(), 200u);
    EXPECT_EQ(server.World().friendships.Asked({"t", "ann"}).size(), 200u);
    // The lists leave out 100 of the older wishes and more, but ann's, the latest, must be among
    // those that ben can still accept.
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::Accept, Decide("ann", true))), "ann / / / ");
}

TEST_F(FriendTest, FriendsWhoHaveBuiltSomethingCanBeAttacked) {
    protos::SingleString id;
    id.set_value("ben");
    // Makes the two friends at once, without ben having to accept.
    ann.Ask(FriendsRoutes::AddFriend, id);
    EXPECT_EQ(ann.Ask(AttackRoutes::GetFriendsList).attackable_friends_size(), 0);
    // One stage on one building is enough for ben to appear, both in the list of friends and among
    // all players who can be attacked.
    Change("ben", [](GamePlayer& player) { player.buildings[0].level = 1; });
    ASSERT_EQ(ann.Ask(AttackRoutes::GetFriendsList).attackable_friends_size(), 1);
    const protos::AttackGetPlayersResponse all = ann.Ask(AttackRoutes::GetPlayers);
    ASSERT_EQ(all.friends_list_size(), 1);
    EXPECT_EQ(all.friends_list(0).public_profile().player_id(), "ben");
}

TEST_F(FriendTest, WhoComesByALinkIsAFriendAtOnceAndCountsLater) {
    protos::LinkPlayerToInviter wrong = LinkOf("ann");
    // A wrong code, like a player's own link, is answered with the unchanged list and not with an
    // error.
    wrong.set_inviter_code("WRONG");
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::LinkPlayerToInviter, wrong)), "/ / / ann ");
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::LinkPlayerToInviter, LinkOf("ben"))), "/ / / ann ");
    // Opening the link again changes nothing, so a repeated request does no harm.
    for (int time = 0; time < 2; ++time)
        EXPECT_EQ(Of(ben.Ask(FriendsRoutes::LinkPlayerToInviter, LinkOf("ann"))), "ann / / / ");

    LetCome("ben", ben, 14);
    EXPECT_EQ(ann.Ask(FriendsRoutes::GetUnseenReferredPlayers).players_size(), 0);
    // The referral counts from level 15 on. Winning a further level must not count ben a second
    // time.
    for (const int level : {15, 16}) LetCome("ben", ben, level);
    // Whoever doesn't go on hasn't heard of it.
    for (int time = 0; time < 2; ++time) {
        const protos::UnseenReferredPlayers told = ann.Start().player_data().unseen_referred_players();
        EXPECT_EQ(Ids(told.players()), "ben ");
        EXPECT_EQ(Counts(told.referralstate()), std::pair(1, 0));
    }
    // Asking for the players directly marks them as seen, so the next request brings nobody.
    // Startup above only shows them and may repeat itself.
    const protos::UnseenReferredPlayers told = ann.Ask(FriendsRoutes::GetUnseenReferredPlayers);
    EXPECT_EQ(Ids(told.players()), "ben ");
    EXPECT_EQ(ann.Ask(FriendsRoutes::GetUnseenReferredPlayers).players_size(), 0);
}

TEST_F(FriendTest, WhoHasPlayedForLongIsNoNewFriend) {
    // At level 40 ben is no newcomer. The link still makes him a friend, but passing 15 long ago
    // earns ann no referral.
    Change("ben", [](GamePlayer& player) { player.matchLevel = 40; });
    EXPECT_EQ(Of(ben.Ask(FriendsRoutes::LinkPlayerToInviter, LinkOf("ann"))), "ann / / / ");
    LetCome("ben", ben, 42);
    EXPECT_EQ(Counts(ann.Ask(FriendsRoutes::Get).referrals()), std::pair(0, 0));
}

TEST_F(FriendTest, EachGiftIsPaidOnceThoughItsAnswerIsLost) {
    // Without a referral that counts there is nothing to claim, and that is an error.
    EXPECT_NE(ann.ErrorOf(FriendsRoutes::ClaimReferralPrizes), "");
    ben.Ask(FriendsRoutes::LinkPlayerToInviter, LinkOf("ann"));
    LetCome("ben", ben, 15);
    const int coins = GameServerTest::Of("ann").coins;
    for (int time = 0; time < 2; ++time) {
        // Both requests carry the number 7. The second gets the same answer with the same counts,
        // but the coins rise by 10'000 only once. The claim after the loop has no number and finds
        // the referral used up.
        const auto answer = ann.Ask(FriendsRoutes::ClaimReferralPrizes, {}, 7);
        EXPECT_EQ(answer.rewards().awards(0).quantity(), 10'000);
        EXPECT_EQ(Counts(answer.referralstate()), std::pair(1, 1));
        EXPECT_EQ(GameServerTest::Of("ann").coins, coins + 10'000);
    }
    EXPECT_NE(ann.ErrorOf(FriendsRoutes::ClaimReferralPrizes), "");
}

}  // namespace
}  // namespace Backend
