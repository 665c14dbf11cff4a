import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { areRangesHidden } from '@/bot/card/pageOfBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Formats the price range of a grid, such as "50,000.00 – 70,000.00 USDT". `symbol` is the pair as displayed. */
export const rangeText = (
  num: FormatNum,
  symbol: ExchangeSymbol,
  low: Numeric | undefined,
  high: Numeric | undefined,
) => {
  const format = priceFormat(symbol);
  const prices = [low, high].map((price) => num(price, format));
  return `${prices.join(' – ')} ${symbol.quoteDisplay}`;
};

/** Price range of a running bot, or a note if it is a copy whose leader hides the range. */
export const botRangeText = (bot: ExchangeOrder, ...range: Parameters<typeof rangeText>) =>
  areRangesHidden(bot) ? $st('share_grid_prviacy_option') : rangeText(...range);
