import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { botData } from '@/bot/card/botState';
import type { ParameterRow } from '@/bot/detail/BotDetail';
import { coinsIn, martingaleFormValues } from '@/bot/martingale/fromOrder';
import type { MarketSignal } from '@/bot/martingale/signals';
import type { DiyOrder } from '@/bot/martingale/spotForm';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { heldCoins } from '@/bot/read/heldCoins';
import { showPriceRange, showRoundSignal } from '@/bot/screens/change/openers';
import { martingaleSummary } from '@/bot/screens/create/martingale/martingaleSummary';
import { toast } from '@/component/toast/toast';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { coinName } from '@/market/pair/coinName';
import type { Data } from '@/network/answer/fields';
import { martingaleStops } from './stopRows';
import { toParameterRows } from './toParameterRows';

// Settings of a martingale, a bot that increases its position in steps while the price moves against it. A tap on a row runs one of
// these:
// - `onPress` changes the setting.
// - `action` does the same, by the item of the bot's menu that has this key.
// - `onOpen` only shows details, and so also works for bots that can't be changed.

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
 * The bot's record in the format of a request for a new bot. Such a request has the settings in `coins` for spot, and in `portfolio`
 * for futures.
 */
const toRequest = (bot: ExchangeOrder): Data => {
  const record = botData(bot);
  // The record of a futures martingale also has `coins`, but only with the balance.
  if (bot.exchangeMTGFuturesOrder) return { ...record, coins: undefined };
  // Leaves out coins that the user has removed.
  return { ...record, coins: coinsIn(record) };
};

/** Rows that spot and futures martingales have in common. */
const commonRows = (
  bot: ExchangeOrder,
  symbol: ExchangeSymbol,
  signals?: readonly MarketSignal[],
): ParameterRow[] => {
  // Only set if the user has entered each step individually.
  const { table } = martingaleFormValues(botData(bot));
  const summary = martingaleSummary({ gridProParam: toRequest(bot) }, symbol, signals);
  return toParameterRows(bot, summary).map((row) => {
    if (table && row.about === 'steps') return { ...row, onOpen: () => showSteps(table) };
    return row.about === 'signal' ? { ...row, onPress: () => showRoundSignal(bot) } : row;
  });
};

/** Rows of the tab "parameters" on the page of a spot martingale. */
export const martingaleParameters = (
  bot: BotOf<'martingale'>,
  symbol: ExchangeSymbol,
  signals?: readonly MarketSignal[],
): ParameterRow[] => [
  // `priceRanges` has the range of each coin instead.
  ...commonRows(bot, symbol, signals).filter(({ about }) => about !== 'tradeRange'),
  ...priceRanges(bot),
  ...martingaleStops(bot),
];

export const futuresMartingaleParameters = (bot: ExchangeOrder, symbol: ExchangeSymbol): ParameterRow[] => [
  // A tap on the investment adds margin, as a running futures martingale accepts no other funds.
  ...commonRows(bot, symbol).map((row) => (row.about === 'invested' ? { ...row, action: 'margin' } : row)),
  ...martingaleStops(bot),
];
