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
import { basketObstacle, coinArbitrageObstacle, hedgeObstacle, type Look, pairObstacle } from './obstacles';

/** How a kind of bot ends when its user closes it. */
interface Closing {
  fields: CloseFields;
  obstacle: Look;
  /** What it holds, of which the user chooses what becomes; nothing where there is no choice. */
  holds: 'pair' | 'margin' | 'coins' | undefined;
  /** It runs on until the term of its loan or its investment is over. */
  endsByTerm: boolean;
  /** Those whom others follow are asked for a word on it. */
  asksWhy: boolean;
  isReported: boolean;
}

const plain: Closing = {
  fields: plainFields,
  obstacle: pairObstacle,
  holds: undefined,
  endsByTerm: false,
  asksWhy: true,
  isReported: false,
};
const spotGrid: Closing = { ...plain, holds: 'pair' };
const holder: Closing = { ...plain, holds: 'coins' };

/** A forgotten kind does not compile. */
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
  future_hedge_grid: { ...plain, fields: hedgeFields, obstacle: hedgeObstacle, asksWhy: false },
  martingale: holder,
  futures_martingale: plain,
  smart_rebalance: { ...holder, fields: basketFields, obstacle: basketObstacle },
  smart_copy: { ...holder, isReported: true },
  aip: holder,
  enhanced_aip: holder,
  twap: plain,
  fsa: { ...plain, fields: arbitrageFields },
  cm_fsa: { ...plain, fields: arbitrageFields, obstacle: coinArbitrageObstacle },
  reverse_fsa: plain,
  stopLimit: plain,
  stop_limit_pro: { ...plain, asksWhy: false },
  trailingStop: plain,
  trailingBuy: plain,
  trailingSell: plain,
  smartTrade: plain,
  futures_smart_trade: plain,
  futures_lite: plain,
  order_group: holder,
  copy_bot: holder,
  dual_auto: { ...plain, endsByTerm: true },
  bitfinex_certificate: { ...plain, endsByTerm: true },
});

export const closingOf = (type: string): Closing => closings(type) ?? plain;

/** When nobody can tell what stands in the way, nothing does: the servers decide. */
export const closeObstacle = (bot: ExchangeOrder) =>
  closingOf(bot.orderType)
    .obstacle(bot)
    .pipe(catchError(() => of(undefined)));
