// Spare: no page uses these requests at present, but the server supports them, and `TradeAPIImpl` offers them. They load the
// "pool" of running bots that all users can copy, and the user's own bots.

import { AuthType } from '@/network/request/AuthType';
import { hosts, queryForUser, rawToken, sendChange, sendQuery } from '@/network/request/requests';

/** Only one filter is possible. The market takes precedence over the coin. */
const filterOf = (exchange?: string, base?: string, quote?: string) => {
  if (exchange) return { exchange };
  return base ? { base } : { ...(quote && { quote }) };
};

/** Profit ratios and numbers of copies of the bots that users can copy. */
export const requestStrategyScores = () =>
  sendQuery(`${hosts().TRADE_HOST}/order/statistic/bots`, {}, { authType: AuthType.None });

/** Bots that all users can copy. `type` is the bot type. */
export const requestBotPoolData = (type: string, exchange?: string, base?: string, quote?: string) =>
  sendQuery(
    `${hosts().TRADE_HOST}/pool/bots`,
    { hm_order_type: type, ...filterOf(exchange, base, quote) },
    { authType: AuthType.None },
  );

/** The user's own running bots. An empty object for guests. */
export const requestMyBotData = (type: string, exchange?: string, base?: string, quote?: string) =>
  queryForUser(
    () =>
      sendQuery(
        `${hosts().TRADE_HOST}/pool/my_bots`,
        { hm_order_type: type, ...filterOf(exchange, base, quote) },
        rawToken,
      ),
    {},
  );

/** Copies a bot of the pool, with the same investment as its leader. */
export const copyTradingBot = (bot_id: string, requestId?: string) =>
  sendChange(`${hosts().TRADE_HOST}/pool/copy_bot`, { bot_id }, { ...rawToken, once: requestId });

/** Profits of the user's bots of one type, for each bot and by coin. `total_profit` only includes those in USDT. */
export const requestGridProfitData = (type: string) =>
  queryForUser<unknown>(() => sendQuery(`${hosts().TRADE_HOST}/order/grid_profits`, { type }, rawToken), {
    total_profit: 0,
    total_currencies: [],
    profit_data: [],
  });
