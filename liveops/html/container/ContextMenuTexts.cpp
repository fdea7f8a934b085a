#include "liveops/html/container/ContextMenuTexts.h"

#include <utility>

#include "liveops/html/text/Letters.h"

namespace VUV::Liveops::DynamicRenderer::HtmlParser {
namespace {

// clang-format off
constexpr std::pair<std::string_view, ContextMenuTexts> byLanguage[] = {
    {"fr", {"Tout sélectionner", "Copier", "Copier l'adresse du lien", "Ouvrir le lien",
            "Copier l'URL de l'image", "Copier l'image", "Enregistrer l'image sous...", "Ouvrir la vidéo", "Copier l'URL de l'vidéo"}},
    {"de", {"Alle auswählen", "Kopieren", "Link-Adresse kopieren", "Link öffnen",
            "Bild-URL kopieren", "Bild kopieren", "Bild speichern unter...", "Video öffnen", "Video-URL kopieren"}},
    {"it", {"Seleziona tutto", "Copia", "Copia indirizzo del link", "Apri link",
            "Copia URL immagine", "Copia immagine", "Salva immagine con nome...", "Apri il video", "Copia URL video"}},
    {"es", {"Seleccionar todo", "Copiar", "Copiar dirección de enlace", "Abrir enlace",
            "Copiar URL de la imagen", "Copiar imagen", "Guardar imagen como...", "Abrir video", "Copiar URL de la video"}},
    {"ru", {"Выбрать все", "Копировать", "Копировать адрес ссылки", "Перейти по ссылке",
            "Копировать адрес изображения", "Копировать изображение", "Сохранить изображение как...", "Открыть видео", "Копировать адрес видео"}},
    {"sv", {"Välj allt", "Kopiera", "Kopiera länkadress", "Öppna länk",
            "Kopiera bildens URL", "Kopiera bild", "Spara bild som...", "Öppna video", "Kopiera video URL"}},
    {"hu", {"Összes kiválasztása", "Másolás", "Hivatkozás címének másolása", "Hivatkozás megnyitása",
            "Kép URL másolása", "Kép másolása", "Kép mentése másként...", "Videó megnyitása", "Videó URL másolása"}},
    {"cs", {"Vybrat vše", "Kopírovat", "Kopírovat adresu odkazu", "Otevřít odkaz",
            "Kopírovat URL snímku", "Kopírovat snímek", "Uložit snímek jako...", "Otevřít video", "Kopírovat URL video"}},
    {"da", {"Vælg alt", "Kopiér", "Kopier link-adresse", "Åbn link",
            "Kopier billede-URL", "Kopier billede", "Gem billede som...", "Åbn video", "Kopier video-URL"}},
    {"nl", {"Alles selecteren", "Kopiëren", "Link adres kopiëren", "Link openen",
            "URL Afbeelding kopiëren", "Afbeelding kopiëren", "Bewaar afbeelding als...", "Video openen", "URL video kopiëren"}},
    {"fi", {"Valitse kaikki", "Kopioi", "Kopioi linkin osoite", "Avaa linkki",
            "Kopioi kuvan URL", "Kopioi kuva", "Tallena kuva nimellä...", "Avaa video", "Kopioi video URL"}},
};
constexpr ContextMenuTexts english{"Select all", "Copy", "Copy link address", "Open link",
                                  "Copy image URL", "Copy image", "Save image as...", "Open video", "Copy video URL"};
// clang-format on

}  // namespace

const ContextMenuTexts& ContextMenuTexts::In(std::string_view language) {
    for (const auto& [tag, texts] : byLanguage) {
        if (EqualsIgnoringCase(language.substr(0, tag.size()), tag)) return texts;
    }
    return english;
}

}  // namespace VUV::Liveops::DynamicRenderer::HtmlParser
