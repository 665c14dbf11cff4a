import { catchError, of } from 'rxjs';
import { byKind } from '@/bot/byKind';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import {
  arbitrageFields,
  basketFields,
  type CloseFields,
  futuresGridFields,
  hedgeFields,
  plainFields,
} from './closeFields';
import {
  basketCloseProblem,
  type CloseCheck,
  coinArbitrageCloseProblem,
  hedgeCloseProblem,
  pairCloseProblem,
} from './closeProblems';

/** How a type of bot is closed. */
interface Closing {
  fields: CloseFields;
  obstacle: CloseCheck;
  /** What the bot holds, which determines the options for the user. Undefined if there is no choice. */
  holds: 'pair' | 'margin' | 'coins' | undefined;
  /** The bot continues until the end of its current term. */
  endsByTerm: boolean;
  /** Leaders are asked for a note to their followers. */
  asksForNote: boolean;
  isReported: boolean;
}

const plain: Closing = {
  fields: plainFields,
  obstacle: pairCloseProblem,
  holds: undefined,
  endsByTerm: false,
  asksForNote: true,
  isReported: false,
};
const spotGrid: Closing = { ...plain, holds: 'pair' };
const coinHolder: Closing = { ...plain, holds: 'coins' };

/** A missing type is a compile error. */
const closings = byKind<Closing>({
  grid: spotGrid,
  gridClassic: spotGrid,
  gridPro: spotGrid,
  gridV3: spotGrid,
  gridV4: spotGrid,
  grid_v5: spotGrid,
  ig: spotGrid,
  gridShort: spotGrid,
  gridLoan: spotGrid,
  gridLeverage: spotGrid,
  gridLeverageShort: spotGrid,
  gridFuture: spotGrid,
  future_grid_v4: { ...plain, fields: futuresGridFields, holds: 'margin' },
  future_hedge_grid: { ...plain, fields: hedgeFields, obstacle: hedgeCloseProblem, asksForNote: false },
  martingale: coinHolder,
  futures_martingale: plain,
  smart_rebalance: { ...coinHolder, fields: basketFields, obstacle: basketCloseProblem },
  smart_copy: { ...coinHolder, isReported: true },
  aip: coinHolder,
  enhanced_aip: coinHolder,
  twap: plain,
  fsa: { ...plain, fields: arbitrageFields },
  cm_fsa: { ...plain, fields: arbitrageFields, obstacle: coinArbitrageCloseProblem },
  reverse_fsa: plain,
  stopLimit: plain,
  stop_limit_pro: { ...plain, asksForNote: false },
  trailingStop: plain,
  trailingBuy: plain,
  trailingSell: plain,
  smartTrade: plain,
  futures_smart_trade: plain,
  futures_lite: plain,
  order_group: coinHolder,
  copy_bot: coinHolder,
  dual_auto: { ...plain, endsByTerm: true },
  bitfinex_certificate: { ...plain, endsByTerm: true },
});

export const closingOf = (type: string): Closing => closings(type) ?? plain;

/** If the check fails, the request is sent anyway, and the server decides. */
export const closeProblem = (bot: ExchangeOrder) =>
  closingOf(bot.orderType)
    .obstacle(bot)
    .pipe(catchError(() => of(undefined)));
