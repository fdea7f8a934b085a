/*
 * Checks the support and help code against small tables, the real help content and reports turned
 * into JSON. The tests on content share a fixture that empties the journal first and searches it
 * for complaints at the end, so a gap in the help fails a test even where no expectation names it.
 */
#include <gtest/gtest.h>

#include "engine/core/DateText.h"
#include "engine/core/Journal.h"
#include "engine/data/ReadData.h"
#include "engine/frame/Runtime.h"
#include "game/support/HelpLibrary.h"
#include "game/support/SupportConfiguration.h"
#include "game/support/SupportReport.h"

namespace Rivoze::Support {
namespace {

using std::string;

TEST(FormTextsTest, AreReadFromTheColumnOfTheLanguage) {
    // The reader has to cope with blank lines, with bare quotes inside a quoted cell, with a row
    // that ends before the fr column and with a key that has no cells at all.
    const string table =
        "\nkey,EN-US,de,fr\n\nreset,Forget this,Vergessen,\nhello,\"Hello, \"you\"\",\"Na, du\"\nlonely\n";
    const struct {
        const char *language, *other, *reset, *hello;
    } cases[]{
        {"de", "", "Vergessen", "Na, du"},
        {"fr", "de", "Forget this", "Hello, \"you\""},
        {"es", "de", "Vergessen", "Na, du"},
        {"es", "", "Forget this", "Hello, \"you\""},
    };
    FormTexts texts;
    // An empty or missing cell falls back to English, not to the second language: fr with de as
    // the other still gives "Forget this". The second language counts when the first has no
    // column, as with es and de, and English follows when neither has one.
    for (const auto& [language, other, reset, hello] : cases) {
        texts.Read(table, language, other);
        EXPECT_EQ(texts.Of({"reset", "Reset"}), reset) << language;
        EXPECT_EQ(texts.Of({"hello"}), hello) << language;
        // A key that is in the table without a text gives an empty string; the caller's fallback
        // is used for keys the table lacks.
        EXPECT_EQ(texts.Of({"lonely", "?"}), "");
        EXPECT_EQ(texts.Of({"nobody", "Name"}), "Name");
        EXPECT_EQ(texts.Of({}), "");
    }
    EXPECT_THROW(texts.Read("key,de\na,b\n", "fr"), Engine::DataError);
    // A key given twice is a fault too, found on the second a, after the first has been stored as
    // b.
    EXPECT_THROW(texts.Read("key,de\na,b\na,c\n", "de"), Engine::DataError);
    EXPECT_EQ(texts.Of({"a", "?"}), "b") << "what came before the fault stays";
}

TEST(TicketFieldTest, BeginsWithWhatMostWouldAnswer) {
    const struct {
        FieldKind kind;
        const char* value;
    } cases[]{{FieldKind::Line, ""},          {FieldKind::WholeNumber, "0"}, {FieldKind::Decimal, "0"},
              {FieldKind::Checkbox, "false"}, {FieldKind::Choice, "yes"},    {FieldKind::None, ""}};
    for (const auto& [kind, value] : cases) {
        // Each kind gets the same two options, so the table shows that of these kinds Choice alone
        // uses them, answering with the first value, yes.
        const TicketField field{.kind = kind, .options = {{"yes", {"yes_key"}}, {"no", {"no_key"}}}};
        EXPECT_EQ(field.DefaultValue(), value);
    }
    EXPECT_EQ(TicketField().DefaultValue(), "");
}

class HelpContentTest : public testing::Test {
protected:
    // The Runtime member is built before this body runs, so the reset also drops whatever its
    // start has logged.
    HelpContentTest() { Engine::Journal::Instance().Reset(); }
    ~HelpContentTest() override {
        // Threads of earlier tests may still have something to say of their own.
        for (const auto& entry : Engine::Journal::Instance().TakeNew())
            EXPECT_FALSE(entry.text.starts_with("The help lacks")) << entry.text;
    }
    Engine::Runtime runtime{{Engine::Clock::Source::Hand, {LOOPRIDE_SOURCE "/content"}}};
};

TEST_F(HelpContentTest, EveryAnswerSpeaksEveryLanguageAndLeadsSomewhere) {
    for (const string language : {"en", "pt-BR", "es", "fr", "de"}) {
        const HelpLibrary library(language);
        for (const Topic& topic : library.Topics()) {
            for (const Answer& answer : topic.articles) {
                SCOPED_TRACE(answer.page + '.' + language);
                EXPECT_NE(answer.title, "");
                EXPECT_NE(answer.html.find("lang=\"" + language), string::npos);
                for (std::size_t at = 0; (at = answer.html.find("help://", at)) != string::npos;) {
                    at += 7;
                    const string page = answer.html.substr(at, answer.html.find('"', at) - at);
                    EXPECT_TRUE(page == "write" || library.FindPage(page)) << page;
                }
            }
        }
    }
}

TEST_F(HelpContentTest, ASearchFindsWordsAndTheirBeginnings) {
    const struct {
        const char *language, *text, *first;
    } cases[]{
        {"en", "PAID", "missing-purchase"},          {"en", "protect par", "shields"},
        {"en", "purchases", "missing-purchase"},     {"de", "kaufe", "free-to-play"},
        {"pt-BR", "nao chegou", "missing-purchase"},
    };
    // Case does not matter, a typed word may be just the beginning of one in the article, and
    // letters without their accents will do, as in nao.
    for (const auto& [language, text, first] : cases) {
        const HelpLibrary library(language);
        const auto found = library.Search(text);
        ASSERT_FALSE(found.empty()) << text;
        EXPECT_EQ(found.front()->page, first) << text;
    }
    // A piece from the middle of a word finds nothing, and one word without a match empties the
    // whole result.
    EXPECT_TRUE(HelpLibrary("en").Search("rotect").empty());
    EXPECT_TRUE(HelpLibrary("en").Search("shields xyz").empty());
}

TEST_F(HelpContentTest, TheFormsAskWhatTheirTextsSay) {
    const SupportConfiguration configuration = SupportConfiguration::Load();
    EXPECT_TRUE(configuration.Faults().empty());
    EXPECT_EQ(configuration.Url(), "https://support.loopride.example");
    EXPECT_EQ(configuration.forms.size(), 7u);
    EXPECT_EQ(SupportConfiguration().Faults().size(), 5u);
    EXPECT_EQ(SupportConfiguration().Url(), "");
    FormTexts texts;
    texts.Read(*Engine::ReadWholeFile(LOOPRIDE_SOURCE "/content/help/forms.csv"), "de");
    for (const TicketForm& form : configuration.forms) {
        EXPECT_NE(texts.Of(form.label), "");
        for (const TicketField& field : form.fields) {
            EXPECT_NE(texts.Of(field.label), "") << field.label.key;
            EXPECT_EQ(texts.Of(field.description).empty(), field.description.key.empty());
            for (const auto& [value, label] : field.options) EXPECT_NE(texts.Of(label), "") << value;
        }
    }
}

TEST(SupportReportTest, TellsWhoSaysWhatOfWhom) {
    const Engine::Clock clock(Engine::Clock::Source::Hand);
    ChatReport report;
    report.claimantId = "ann";
    report.defendantName = "B\"en";
    report.category = ChatReportCategory::HATE_SPEECH;
    report.reportedAt = *Engine::ParseDate("2024-03-05T14:07:09.123Z");
    const Engine::Json model = report.Model();
    EXPECT_EQ(model["report_details"]["category"], "hate_speech");
    EXPECT_EQ(model["report_details"]["reported_at"], "2024-03-05T14:07:09.123+00:00");
    EXPECT_EQ(model["report_details"]["report_id"], report.id);
    // The expected text is exactly 43 characters long and ends inside the name of the next member,
    // so that member's value plays no part. The comparison also fixes the order of the members.
    EXPECT_EQ(model["comment"].dump().substr(0, 43), R"({"message_id":"","message_text":"","posted_)");
    ClanReport clan;
    clan.defendantDescription = "We meow";
    EXPECT_EQ(clan.Model()["defendant"].dump(), R"({"support_id":"","name":"","description":"We meow"})");
    EXPECT_FALSE(clan.Model().contains("comment"));
}

}  // namespace
}  // namespace Rivoze::Support
