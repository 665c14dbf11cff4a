import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { coinsIn, martingaleFormValues } from '@/bot/martingale/fromOrder';
import type { DiyOrder } from '@/bot/martingale/request';
import type { MarketSignal } from '@/bot/martingale/signals';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { showPriceRange, showRoundSignal } from '@/bot/screens/change/openers';
import { martingaleSummary } from '@/bot/screens/create/martingale/martingaleSummary';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { coinName } from '@/market/pair/coinName';
import type { Data } from '@/network/answer/fields';
import { readRows } from './readRows';
import { martingaleStops } from './stopRows';

/** Price range in which a spot martingale buys each of its coins. */
const priceRanges = (bot: BotOf<'martingale'>): ParameterRow[] =>
  heldCoins(bot.exchangeMTGOrder).map(({ base, stopScalingPrice: top, stopScalingPriceBottom: bottom }) => ({
    title: $st('bot_price_range_title', { coin: coinName(base) }),
    value:
      top || bottom
        ? `${bottom ? $num(bottom) : '0'} – ${top ? $num(top) : '∞'} ${coinName(bot.quote)}`
        : $st('not_set'),
    onPress: () => showPriceRange(bot, { base }),
  }));

const showSteps = (steps: readonly DiyOrder[]) =>
  void import('@/bot/screens/create/martingale/books').then(
    ({ showOrders }) => showOrders(steps),
    () => toast($st('view_failed')),
  );

/**
 * Settings of a martingale, a bot that increases its position in steps while the price moves against it. If the user has set each
 * step individually (`table`), a tap opens their list.
 */
const martingaleTerms = (
  bot: ExchangeOrder,
  symbol: ExchangeSymbol,
  terms: Data,
  signals?: readonly MarketSignal[],
): ParameterRow[] => {
  const { table } = martingaleFormValues(botData(bot));
  return readRows(bot, martingaleSummary({ gridProParam: terms }, symbol, signals)).map((row) => {
    if (table && row.about === 'steps') return { ...row, onOpen: () => showSteps(table) };
    return row.about === 'signal' ? { ...row, onPress: () => showRoundSignal(bot) } : row;
  });
};

/** Rows of the tab "parameters" on the page of a spot martingale. */
export const martingaleParameters = (
  bot: BotOf<'martingale'>,
  symbol: ExchangeSymbol,
  signals?: readonly MarketSignal[],
): ParameterRow[] => {
  const record = botData(bot);
  const terms = martingaleTerms(bot, symbol, { ...record, coins: coinsIn(record) }, signals);
  return [
    ...terms.filter(({ about }) => about !== 'tradeRange'),
    ...priceRanges(bot),
    ...martingaleStops(bot),
  ];
};

export const futuresMartingaleParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => {
  // `martingaleSummary` reads the settings from `coins` if it is set, otherwise from `portfolio`. The `coins` of a futures
  // martingale only contain its balance, so they are removed.
  const terms = martingaleTerms(bot, symbol, { ...botData(bot), coins: undefined });
  return [
    // A tap on the investment adds margin, as a running futures martingale accepts no other funds.
    ...terms.map((row) => (row.about === 'invested' ? { ...row, action: 'margin' } : row)),
    ...martingaleStops(bot),
  ];
};
