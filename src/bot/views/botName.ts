import { coinsText } from '@/bot/card/coinsText';
import { MULTI_COIN_ORDER_TYPES_ARR, OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { cleanName } from '@/community/people/isolatedName';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName, pairText } from '@/market/pair/coinName';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';

const multiCoinTypes: ReadonlySet<string> = new Set(MULTI_COIN_ORDER_TYPES_ARR);

/** Removes the suffix of perpetuals: "BTC" for "BTC.PERP". */
const withoutSuffix = (coin: string): string => coin.split('.')[0] ?? coin;

/** Coins that a bot trades at present, such as "BTC" or "BTC.PERP". */
const tradedCoinsOf = (bot: ExchangeOrder): string[] =>
  OrderUtils.getOrderSymbols(bot).map(({ base }) => base);

/** A copy bot or leading bot without running strategies, which trades no coin. */
const isIdle = (bot: ExchangeOrder): boolean =>
  bot.exchangeCopyBotOrder !== undefined && !tradedCoinsOf(bot).length;

/**
 * Base coin of the bot's pair. For bots with several coins, `bot.base` is the coin with which they started. If they no longer trade
 * it, returns the first that they trade now.
 */
const currentBaseOf = (bot: ExchangeOrder): string => {
  if (!multiCoinTypes.has(bot.orderType)) return bot.base;
  const coins = tradedCoinsOf(bot);
  // Lists of coins can omit the suffix.
  const isStillTraded = coins.some((coin) => withoutSuffix(coin) === withoutSuffix(bot.base));
  return isStillTraded ? bot.base : (coins[0] ?? bot.base);
};

/** Name of the bot's pair, such as "BTC/USDT". */
const pairNameOf = (bot: ExchangeOrder): string => {
  const { quote, exchangeGridV4FuturesOrder: futuresGrid } = bot;
  const base = currentBaseOf(bot);
  // Unsupported types with several coins have no base coin.
  if (!base) return coinName(quote);
  // Coin-margined grids trade "USDT.PERP/BTC", which is displayed as "BTC/USDT" (`symbolForUI`).
  const symbol = futuresGrid?.symbolForUI ?? SymbolDataProvider.getSymbol(base, quote);
  return symbol ? displayNameOf(symbol) : pairText({ base, quote });
};

/** Traded coins: "BTC/USDT", or "BTC, ETH, SOL +2". For copies without running strategies, the name of the leader. */
export const tradedCoinsText = (bot: ExchangeOrder): string => {
  if (isIdle(bot)) return cleanName(bot.exchangeCopyBotOrder?.kol_nickname ?? '') || coinName(bot.quote);
  const coinNames = new Set(multiCoinTypes.has(bot.orderType) ? tradedCoinsOf(bot).map(coinName) : []);
  return coinNames.size > 1 ? coinsText([...coinNames]) : pairNameOf(bot);
};

/** Name given by the user, otherwise the traded coins. */
export const botNameOf = (bot: ExchangeOrder): string =>
  bot.customize_name || bot.exchangeGroupOrder?.name || tradedCoinsText(bot);

/** Coin whose icon represents the bot. */
export const botCoinOf = (bot: ExchangeOrder): string => {
  if (isIdle(bot)) return withoutSuffix(bot.quote);
  // Coin-margined grids and positions trade "USDT.PERP/BTC", but their coin is that of the displayed pair "BTC/USDT".
  const { exchangeGridV4FuturesOrder: futuresGrid, exchangeFSTOrder: position } = bot;
  const displayedPair = futuresGrid?.symbolForUI ?? position?.displayed.pair;
  return withoutSuffix(displayedPair?.base ?? currentBaseOf(bot));
};
