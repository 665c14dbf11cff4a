import { $st } from '@/base/texts/translate';
import { unknownText } from '@/bot/card/figureTexts';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { detailOf } from './botDetails';

/** Settings of a bot that other users can see: without its investment and margin, and without missing or hidden values. */
export const publicSettingsOf = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  const hiddenValues: ReadonlySet<string> = new Set([
    unknownText,
    $st('not_set'),
    $st('share_grid_prviacy_option'),
  ]);
  const { parameters, publicParameters } = detailOf(bot);
  // `publicParameters` replaces `parameters` for types whose own page shows the settings as figures.
  return (publicParameters?.(bot) ?? parameters?.(bot, symbol) ?? []).filter(
    ({ about, value, action }) => about !== 'invested' && action !== 'margin' && !hiddenValues.has(value),
  );
};
