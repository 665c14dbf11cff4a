import { catchError, of } from 'rxjs';
import { byBotType } from '@/bot/byBotType';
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
  /** Builds the request's fields. */
  fields: CloseFields;
  /** Finds a reason to reject the closing, or to warn the user first. */
  findProblem: CloseCheck;
  /** The bot continues until the end of its current term. */
  runsUntilTermEnd: boolean;
  /** Leaders are asked for a note to their followers. */
  asksForNote: boolean;
  /** Analytics receives an event for the closing. */
  isReported: boolean;
}

const defaultClosing: Closing = {
  fields: plainFields,
  findProblem: pairCloseProblem,
  runsUntilTermEnd: false,
  asksForNote: true,
  isReported: false,
};

/** For types that hold several bots, or earn interest, and so trade no single pair whose state could be checked before closing. */
const closingWithoutPair: Closing = { ...defaultClosing, findProblem: () => of(undefined) };

/** `kinds.ts` shows what each type stands for. A missing type is a compile error. */
const closings = byBotType<Closing>({
  grid: defaultClosing,
  gridClassic: defaultClosing,
  gridPro: defaultClosing,
  gridV3: defaultClosing,
  gridV4: defaultClosing,
  grid_v5: defaultClosing,
  ig: defaultClosing,
  gridShort: defaultClosing,
  gridLoan: defaultClosing,
  gridLeverage: defaultClosing,
  gridLeverageShort: defaultClosing,
  gridFuture: defaultClosing,
  future_grid_v4: { ...defaultClosing, fields: futuresGridFields },
  future_hedge_grid: {
    ...defaultClosing,
    fields: hedgeFields,
    findProblem: hedgeCloseProblem,
    asksForNote: false,
  },
  martingale: defaultClosing,
  futures_martingale: defaultClosing,
  smart_rebalance: { ...defaultClosing, fields: basketFields, findProblem: basketCloseProblem },
  smart_copy: { ...defaultClosing, isReported: true },
  aip: defaultClosing,
  enhanced_aip: defaultClosing,
  twap: defaultClosing,
  fsa: { ...defaultClosing, fields: arbitrageFields },
  cm_fsa: { ...defaultClosing, fields: arbitrageFields, findProblem: coinArbitrageCloseProblem },
  reverse_fsa: defaultClosing,
  stopLimit: defaultClosing,
  stop_limit_pro: { ...defaultClosing, asksForNote: false },
  trailingStop: defaultClosing,
  trailingBuy: defaultClosing,
  trailingSell: defaultClosing,
  smartTrade: defaultClosing,
  futures_smart_trade: defaultClosing,
  futures_lite: defaultClosing,
  order_group: closingWithoutPair,
  copy_bot: closingWithoutPair,
  dual_auto: { ...closingWithoutPair, runsUntilTermEnd: true },
  bitfinex_certificate: { ...closingWithoutPair, runsUntilTermEnd: true },
});

export const closingOf = (type: string): Closing => closings(type) ?? defaultClosing;

/**
 * Emits a reason that prevents or discourages closing the bot now, or undefined. If the check itself fails, the request is sent
 * anyway, and the server decides.
 */
export const closeProblem = (bot: ExchangeOrder) =>
  closingOf(bot.orderType)
    .findProblem(bot)
    .pipe(catchError(() => of(undefined)));
