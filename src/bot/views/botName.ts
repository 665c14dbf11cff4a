import { coinsText } from '@/bot/card/coinsText';
import { MULTI_COIN_ORDER_TYPES_ARR, OrderUtils } from '@/bot/read/botSymbols';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { cleanName } from '@/community/people/isolatedName';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { coinName, pairText } from '@/market/pair/coinName';
import { displayNameOf } from '@/market/views/pair/displayCoinsOf';

const multiCoinTypes: ReadonlySet<string> = new Set(MULTI_COIN_ORDER_TYPES_ARR);

/** Display names of a bot's coins. */
const coinsOf = (bot: ExchangeOrder): string[] => [
  ...new Set(OrderUtils.getOrderSymbols(bot).map(({ base }) => coinName(base))),
];

const pairOf = ({ quote, exchangeGridV4FuturesOrder }: ExchangeOrder, base: string): string => {
  // Unsupported types with several coins have no base coin.
  if (!base) return coinName(quote);
  // Coin-margined grids are displayed with another pair than the one they trade.
  const symbol = exchangeGridV4FuturesOrder?.symbolForUI ?? SymbolDataProvider.getSymbol(base, quote);
  return symbol ? displayNameOf(symbol) : pairText({ base, quote });
};

/** A copy bot or leading bot without running strategies. */
const isIdle = (bot: ExchangeOrder): boolean =>
  bot.exchangeCopyBotOrder !== undefined && !coinsOf(bot).length;

/** Portfolios and copies keep the base coin with which they started, even if they no longer trade it. */
const tradedBaseOf = (bot: ExchangeOrder): string => {
  const coins = multiCoinTypes.has(bot.orderType)
    ? OrderUtils.getOrderSymbols(bot).map(({ base }) => base)
    : [];
  // Lists of coins can omit the suffix of perpetuals, as in "BTC.PERP".
  const isSameCoin = (coin: string) => coin.split('.')[0] === bot.base.split('.')[0];
  return coins.some(isSameCoin) ? bot.base : (coins[0] ?? bot.base);
};

/** Traded coins: "BTC/USDT", or "BTC, ETH, SOL +2". For copies without running strategies, the name of the leader. */
export const tradedCoinsText = (bot: ExchangeOrder): string => {
  if (isIdle(bot)) return cleanName(bot.exchangeCopyBotOrder?.kol_nickname ?? '') || coinName(bot.quote);
  const coins = multiCoinTypes.has(bot.orderType) ? coinsOf(bot) : [];
  return coins.length < 2 ? pairOf(bot, tradedBaseOf(bot)) : coinsText(coins);
};

/** Name given by the user, otherwise the traded coins. */
export const botNameOf = (bot: ExchangeOrder): string =>
  bot.customize_name || bot.exchangeGroupOrder?.name || tradedCoinsText(bot);

/** Coin whose icon represents the bot. */
export const botCoinOf = (bot: ExchangeOrder): string | undefined => {
  // `exchangeFSTOrder` is the record of a futures smart trade, a single position.
  const { exchangeGridV4FuturesOrder: grid, exchangeFSTOrder: position, quote } = bot;
  // The displayed coin comes first: `base` of coin-margined perpetuals is "USDT.PERP".
  const displayed = grid?.symbolForUI?.base ?? position?.displayed.pair.base ?? tradedBaseOf(bot);
  // The coin without the suffix of perpetuals, as in "BTC.PERP".
  return (isIdle(bot) ? quote : displayed).split('.')[0];
};
