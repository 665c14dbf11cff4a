import { coinsText } from '@/bot/card/coinsText';
import { coinName, pairText } from '@/bot/card/figureTexts';
import { MULTI_COIN_ORDER_TYPES_ARR, OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { shownPair } from '@/market/views/pair/shownCoins';

const several: ReadonlySet<string> = new Set(MULTI_COIN_ORDER_TYPES_ARR);

/** The coins of a bot, as far as it has any of its own. */
const coinsOf = (bot: ExchangeOrder): string[] => [
  ...new Set(OrderUtils.getOrderSymbols(bot).map(({ base }) => coinName(base))),
];

const pairOf = ({ base, quote, exchangeGridV4FuturesOrder }: ExchangeOrder): string => {
  // Baskets and copies of a kind that is new to the app name no coin of their own.
  if (!base) return coinName(quote);
  const symbol = exchangeGridV4FuturesOrder?.symbolForUI ?? SymbolDataProvider.getSymbol(base, quote);
  return symbol ? shownPair(symbol) : pairText({ base, quote });
};

/** A copy whose leader does nothing right now, or a leader without a strategy. */
const isIdle = (bot: ExchangeOrder): boolean =>
  bot.isRunning && bot.exchangeCopyBotOrder !== undefined && !coinsOf(bot).length;

/** What a bot trades: "BTC/USDT", or "BTC, ETH, SOL +2". */
export const tradedBy = (bot: ExchangeOrder): string => {
  if (isIdle(bot)) return coinName(bot.quote);
  const coins = several.has(bot.orderType) ? coinsOf(bot) : [];
  return coins.length < 2 ? pairOf(bot) : coinsText(coins);
};

/** What the user calls it, or else what it trades. */
export const nameOfBot = (bot: ExchangeOrder): string =>
  bot.customize_name || bot.exchangeGroupOrder?.name || tradedBy(bot);

/** Whose picture stands for it. */
export const coinOfBot = (bot: ExchangeOrder): string | undefined => {
  const { exchangeGridV4FuturesOrder: grid, exchangeFSTOrder: position, base, quote } = bot;
  const shown = grid?.symbolForUI?.base ?? position?.shown.pair.base ?? base;
  return (isIdle(bot) ? quote : shown).split('.')[0];
};
