/*
 * Reads public bots and the user's own results, and copies a bot. Public questions go out with no
 * authentication; personal ones pass through `askForUser` with a substitute answer and the raw
 * token. Both pool lists narrow their query by the same filter.
 */
import { AuthType } from '@/network/request/AuthType';
import type { Data } from '../orders/fields';
import { question, askForUser, sendChange, hosts, rawToken } from '../requests';

// Bots that others have made public, and what one's own have earned.

/** One filter at a time: by market, else by coin. */
const filterOf = (exchange?: string, base?: string, quote?: string) => {
  // Market beats coin: given an exchange and base BTC, only the exchange is sent.
  if (exchange) return { exchange };
  // The quote counts only when there is no base; with neither, the filter is empty.
  return base ? { base } : { ...(quote && { quote }) };
};

export const requestStrategyScores = () =>
  question<Data>(`${hosts().TRADE_HOST}/order/statistic/bots`, {}, { authType: AuthType.None });
export const requestBotPoolData = (type: string, exchange?: string, base?: string, quote?: string) =>
  question<Data>(
    `${hosts().TRADE_HOST}/pool/bots`,
    { hm_order_type: type, ...filterOf(exchange, base, quote) },
    { authType: AuthType.None },
  );
export const requestMyBotData = (type: string, exchange?: string, base?: string, quote?: string) =>
  askForUser(
    () =>
      question<Data>(
        `${hosts().TRADE_HOST}/pool/my_bots`,
        { hm_order_type: type, ...filterOf(exchange, base, quote) },
        rawToken,
      ),
    {},
  );
/**
 * The caller owns `once`: it is forwarded even when undefined, and none is made here.
 */
export const copyTradingBot = (bot_id: string, once?: string) =>
  sendChange<Data>(`${hosts().TRADE_HOST}/pool/copy_bot`, { bot_id }, { ...rawToken, once });
export const requestGridProfitData = (type: string) =>
  askForUser<Data>(() => question(`${hosts().TRADE_HOST}/order/grid_profits`, { type }, rawToken), {
    total_profit: 0,
    total_currencies: [],
    profit_data: [],
  });
