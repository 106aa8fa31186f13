// What translating a text costs that is drawn in every frame. The target for a cached one is 150 ns.
#include <benchmark/benchmark.h>

#include "framework/text/LanguageState.h"

namespace {

void CachedTranslation(benchmark::State& state) {
    pelta::LanguageState english;
    english.Number = pelta::Language::ENGLISH;
    english.Code = u"en-US";
    pelta::Language::Publish(english);
    // A screen's worth of other texts beside it.
    for (int i = 0; i < 300; i++) {
        pelta::Language::LT(u"<0>年", i);
    }
    const pelta::String text =
        u"スクリーンショットを端末へ保存する為に次の画面でストレージ権限を許可してください。";
    for (auto _ : state) {
        benchmark::DoNotOptimize(pelta::Language::TranslateText(text, true));
    }
}
BENCHMARK(CachedTranslation);

void CachedArguments(benchmark::State& state) {
    for (auto _ : state) {
        benchmark::DoNotOptimize(pelta::Language::LT(u"<0>年<1>月<2>週", u"12\t3\t4"));
    }
}
BENCHMARK(CachedArguments);

} // namespace
