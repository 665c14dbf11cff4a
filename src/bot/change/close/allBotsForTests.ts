import type { BotType } from '@/bot/kinds/kinds';
import type { Holding } from '../../../../sandbox/exchange/bots/bot';
import { copyOf } from '../../../../sandbox/exchange/bots/copies';
import type { JsonObject } from '../../../../sandbox/market/wire';
import {
  btc,
  creationRequests,
  futuresGridRequest,
  lockedGrid,
  type openExchange,
  perpetual,
} from './payoutsForTests';

/** Bots that only buy or only sell have no profit to share with a leader, so they are not copied here. */
const typesWithoutCopies: ReadonlySet<string> = new Set([
  'twap',
  'stopLimit',
  'stop_limit_pro',
  'trailingStop',
]);

interface BotToCreate {
  type: BotType;
  request: JsonObject;
  /** The test closes one grid of this hedge first, then the rest. */
  firstClosedSide?: 'long' | 'short';
}

const hedgeRequest = {
  ...perpetual,
  extra_margin: '100',
  long: futuresGridRequest,
  short: futuresGridRequest,
};

/** Tested in addition to one bot of each type. */
const furtherBots: BotToCreate[] = [
  { type: 'future_hedge_grid', request: hedgeRequest, firstClosedSide: 'long' },
  { type: 'future_hedge_grid', request: hedgeRequest, firstClosedSide: 'short' },
  // Returns all reserved funds while it waits for its price.
  {
    type: 'smartTrade',
    request: {
      ...btc,
      smart_type: 'smart_trade_buy_only',
      buy: '1000',
      trigger: '1000',
      amount: '0.1',
      trailing_percentage: '0.05',
    },
  },
  // Market purchases reserve the amount to spend.
  {
    type: 'stop_limit_pro',
    request: { ...btc, side: 'buy', stop: '900000', quantity: '1000', type: 'market' },
  },
  // Bots that are counted in a coin can also pay out dollars.
  {
    type: 'gridV4',
    request: {
      base: 'ETH',
      quote: 'BTC',
      top: '0.08',
      bottom: '0.02',
      row: 10,
      grid_type: 'geometric',
      quote_total_investment: '0.1',
    },
  },
  { type: 'future_grid_v4', request: { ...lockedGrid, locked_order: false } },
  { type: 'future_grid_v4', request: lockedGrid },
];

interface CreatedBot extends Pick<BotToCreate, 'firstClosedSide'> {
  holding: Holding;
}

/** Creates bots of all types for user 2, the leader, and copies of them for user 1. Each copy follows its original in the list. */
export const createAllBots = ({ exchange: { holdings } }: ReturnType<typeof openExchange>): CreatedBot[] => {
  const oneOfEachType = Object.entries(creationRequests).flatMap(([type, request]) =>
    request ? [{ type, request }] : [],
  );
  return [...oneOfEachType, ...furtherBots].flatMap(({ type, request, ...more }) => {
    const leaderBot = holdings.create('2', type, request);
    leaderBot.share = { id: `of ${type}`, settings: { nickname: 'Leader', share_ratio: '0.1' } };
    if (typesWithoutCopies.has(type)) return [{ holding: leaderBot, ...more }];
    const follow = { copy_from: leaderBot.id, copy_type: 'copy_trade' };
    const copyRequest = type === 'copy_bot' ? copyOf(leaderBot, '1000') : { ...request, ...follow };
    const copy = holdings.create('1', type, copyRequest);
    return [leaderBot, copy].map((holding) => ({ holding, ...more }));
  });
};
