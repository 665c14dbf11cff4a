// Creates the public lists of simulated bots.

import { isJsonObject, type JsonObject, jsonObjectsIn } from '../../../market/wire';
import { type Holding, recordOf } from '../../bots/bot';
import { readBot } from '../../bots/botLists';
import { hidesSettingsFromOthers, withoutParametersAndCoins } from '../../bots/hiddenSettings';
import { ratioOf } from '../../kinds/copy/copiedStrategies';
import { formatMoney } from '../../money';
import { pageOf } from '../../pages';
import type { PublicRequestContext } from '../authenticatedRoute';
import { sharedBotOf } from './publishedRecord';

/** Running strategies of a leader, which a copy can start with. */
export const strategiesOf = (context: PublicRequestContext) => {
  const strategies = sharedBotOf(context).parts.filter(({ status }) => status === 'open');
  return {
    list: strategies.map((strategy) => {
      const { trend, leverage } = recordOf(strategy);
      const { id, kind, pair } = strategy;
      return {
        hm_order_id: id,
        hm_order_type: kind.type,
        base: pair.base,
        quote: pair.quote,
        ratio: formatMoney(ratioOf(strategy)),
        trend,
        leverage,
      };
    }),
  };
};

/** Public lists of a shared bot. Lists with trade prices are empty if the leader hides the settings. */
export const publicLists: Record<string, { hasPrices: boolean }> = {
  history_chart: { hasPrices: false },
  daily_profit: { hasPrices: false },
  daily_profit_detail: { hasPrices: true },
  signal_history: { hasPrices: false },
  paired_exchange_orders: { hasPrices: true },
};
export const publicList = (list: string) => (context: PublicRequestContext) => {
  const bot = sharedBotOf(context);
  const isWithoutTrades = publicLists[list]?.hasPrices && hidesSettingsFromOthers(bot);
  // The name of this parameter depends on the list.
  const { next_page_token: page_token = context.query.page_token, ...query } = context.query;
  return readBot(
    context.exchange,
    isWithoutTrades ? { ...bot, history: { ...bot.history, trades: [] } } : bot,
    list,
    page_token === undefined ? query : { ...query, page_token },
  );
};

/** History of a bot: rebalancings for a portfolio bot, changes by the leader for all others. */
const historyOf = (
  { bot, changes }: Holding,
  hidesSettings: boolean,
): { time: unknown; payload: JsonObject }[] => {
  const page = bot.lists?.rebalance_records?.({ limit: 'Infinity' });
  if (isJsonObject(page))
    return jsonObjectsIn(page.results).map(({ detail, adjust_investment_amount, ...record }) => ({
      time: record.create_time,
      payload: {
        ...record,
        amount: adjust_investment_amount ?? '0',
        nominal_amount: '0',
        portfolio: hidesSettings ? [] : detail,
      },
    }));
  return changes.toReversed().map(({ time, action, body }) => {
    // Some bot types send stops as a plain list.
    const {
      client_order_id: _id,
      unique_id: _uniqueId,
      ...params
    } = Array.isArray(body) ? { list: body } : body;
    return { time, payload: { action, ...(hidesSettings ? withoutParametersAndCoins(params) : params) } };
  });
};

/** The leader's changes, without the changed settings if these are hidden. */
export const operationsOf = (context: PublicRequestContext) => {
  const bot = sharedBotOf(context);
  const { results, next_page_token } = pageOf(historyOf(bot, hidesSettingsFromOthers(bot)), context.query);
  return {
    list: results.map(({ time, payload }) => ({ timestamp: time, hm_order_type: bot.kind.type, payload })),
    next_page_token,
  };
};
