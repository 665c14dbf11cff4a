/*
 * Works out the bands in which a one-click take-profit or stop-loss may lie, and where a setting
 * stands relative to its band. The limit hooks build a band per side, from a planned opening or
 * from an open position; `getTPOrSLState` places a setting in it, and `checkTPSLStateError` turns
 * the outcome into an error. The hooks memoize their results, so these stay the same objects until
 * an input changes. Apart from the bands, `toTPSLOrders` merges the two forms in which an order
 * carries its exits into one pair of lists.
 */
import { useMemo } from 'react';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { useFuturesTPSLConfig } from './tpslConfig';
import { type TradeError, tradeError } from '../terms/tradeErrors';
import type { FeeRate } from '../pair/feeRates';
import { tierOfNotional, useLeverageTiers } from '../pair/leverageTiers';
import type { TPSLState } from '../terms/oneClick';
import type { CustomOrderSide } from '../terms/orders';
import type { SimpleFuturesOrder } from '../oneClick/oneClickOrder';
import { type InvestInfo, SimpleFuturesTPSLUtils } from './SimpleFuturesTPSLUtils';
import { ActiveSL, ActiveTP, OpenSL, OpenTP, type TPSLLimit } from './TPSLLimiter';
import {
  isValidTPOrSL,
  settingOf,
  type TPOrSLParams,
  type TPOrSLParamsV3,
  type TPSLParams,
} from '../oneClick/TPSLParams';

interface Both<Part> {
  tp: Part;
  sl: Part;
}

/**
 * An `inside` limit is a band to stay within, and its bounds are allowed: with min 0.05 and max 2,
 * a value of 2 is `normal` and 2.01 is `too_high`. For another type the band is the forbidden
 * part, bounds included, so a value from min to max is `too_close`. A bound that is missing
 * excludes nothing, and without a limit whatever is set counts as `normal`.
 */
const getTPOrSLState = (side?: TPOrSLParams, limit?: TPSLLimit): TPSLState => {
  const value = settingOf(side);
  if (value === undefined) return 'not_set';
  if (!limit) return 'normal';
  const { type = 'inside', min, max } = limit;
  if (type !== 'inside')
    return min?.lessThanOrEqualTo(value) && max?.greaterThanOrEqualTo(value) ? 'too_close' : 'normal';
  if (max?.lessThan(value)) return 'too_high';
  return min?.greaterThan(value) ? 'too_low' : 'normal';
};

const useTPSLState = (params?: TPSLParams, limits?: Both<TPSLLimit>): Both<TPSLState> => {
  const { profit, loss } = params ?? {};
  const { tp, sl } = limits ?? {};
  // Depends on the parts and not on their wrappers, so a new `params` or `limits` object around
  // the same parts keeps the earlier result.
  return useMemo(
    () => ({ tp: getTPOrSLState(profit, tp), sl: getTPOrSLState(loss, sl) }),
    [profit, loss, tp, sl],
  );
};

/**
 * Bounds are fractions: 0.125 becomes "12.50%". A missing bound becomes "--%".
 */
const percentOf = (bound?: SafeDecimal) => ({ value: `${bound ? bound.times(100).toFixed(2) : '--'}%` });

/** Words a return that is out of its band. Bounds of prices and amounts are no percentages: their forms word them. */
const checkTPSLStateError = (
  state: Both<TPSLState>,
  limits: Both<TPSLLimit | undefined>,
): TradeError | undefined => {
  // The first match wins, so a take-profit out of its band hides a stop-loss that is out of its
  // own. `too_close` gives no error here.
  if (state.tp === 'too_high') return tradeError('TRADE_TP_RATE_TOO_HIGH', percentOf(limits.tp?.max));
  if (state.tp === 'too_low') return tradeError('TRADE_TP_RATE_TOO_LOW', percentOf(limits.tp?.min));
  if (state.sl === 'too_high') return tradeError('TRADE_SL_RATE_TOO_HIGH', percentOf(limits.sl?.max));
  if (state.sl === 'too_low') return tradeError('TRADE_SL_RATE_TOO_LOW', percentOf(limits.sl?.min));
  return undefined;
};

interface Opening {
  base: string;
  quote: string;
  investInfo?: InvestInfo;
  leverage: Numeric;
  feeRate: FeeRate;
  triggerPrice: string;
  priceByRateSide: CustomOrderSide;
  tpslParams?: TPSLParams;
  symbolMode?: GridFuturesMode;
}

/** What may be set for a position to be opened, for both directions. */
const useOpenTPSLLimit = (opening: Opening) => {
  const { base, quote, investInfo, leverage, feeRate, triggerPrice, priceByRateSide, tpslParams } = opening;
  const { symbolMode = GridFuturesMode.normal } = opening;
  const symbol = `${base}/${quote}`;
  const offsetLimit = useFuturesTPSLConfig(symbol)?.offsetLimit;
  const rows = useLeverageTiers(symbol).data?.rows;
  // Only the modes are taken out, as the bands don't depend on the values: typing another value in
  // the same mode recomputes nothing.
  const [profitMode, lossMode] = [tpslParams?.profit?.mode, tpslParams?.loss?.mode];

  return useMemo(() => {
    const { invest = '0' } = investInfo ?? {};
    // The tier follows from the position's notional value: 100 invested at leverage 20 looks up
    // the tier for 2000.
    const curLeverageRow = tierOfNotional(rows ?? [], new SafeDecimal(invest).times(leverage));
    // Stays undefined until both the investment and a tier are known, so the limits have to cope
    // without it.
    const forcedLossRatio =
      investInfo && curLeverageRow
        ? SimpleFuturesTPSLUtils.calcForcedLossRatio({ investInfo, curLeverageRow, leverage })
        : undefined;
    // The side is an argument because the bands are needed for both directions, whichever one is
    // on display.
    const compute = (side: CustomOrderSide): Both<TPSLLimit> => {
      const params = {
        investInfo: investInfo ?? { invest },
        offsetLimit,
        leverageD: new SafeDecimal(leverage),
        forcedLossRatio,
        takerFee: new SafeDecimal(feeRate.taker),
        triggerPrice,
        priceByRateSide: side,
        symbolMode,
      };
      // A side that isn't set yet gets the band for `simple_rate`.
      return {
        tp: new OpenTP({ ...params, mode: profitMode ?? 'simple_rate' }).valueOf(),
        sl: new OpenSL({ ...params, mode: lossMode ?? 'simple_rate' }).valueOf(),
      };
    };
    const [buyLimit, sellLimit] = [compute('BUY'), compute('SELL')];
    // `tp` and `sl` at the top level are those of `priceByRateSide`; the bands of both directions
    // go along for callers that need a particular one. `compute` keeps the inputs of this run, so
    // an old reference goes on using old figures.
    return { ...(priceByRateSide === 'BUY' ? buyLimit : sellLimit), buyLimit, sellLimit, compute };
  }, [
    rows,
    investInfo,
    leverage,
    offsetLimit,
    feeRate.taker,
    triggerPrice,
    priceByRateSide,
    symbolMode,
    profitMode,
    lossMode,
  ]);
};

interface Active {
  order: SimpleFuturesOrder;
  curPrice?: Numeric;
  takerFee: Numeric;
  tpslParams?: TPSLParams;
}

/** What may be set for an open position. */
const useActiveTPSLLimit = ({ order, curPrice, takerFee, tpslParams }: Active): Both<TPSLLimit> => {
  const offsetLimit = useFuturesTPSLConfig(`${order.base}/${order.quote}`)?.offsetLimit;
  const [profitMode, lossMode] = [tpslParams?.profit?.mode, tpslParams?.loss?.mode];
  // `order` is compared by identity: a change made inside the same object would leave the old
  // bands in place.
  return useMemo(() => {
    const params = { order, curPrice, takerFee, offsetLimit };
    return {
      tp: new ActiveTP({ ...params, mode: profitMode ?? 'simple_rate' }).valueOf(),
      sl: new ActiveSL({ ...params, mode: lossMode ?? 'simple_rate' }).valueOf(),
    };
  }, [order, curPrice, takerFee, offsetLimit, profitMode, lossMode]);
};

/** One that lacks its value or its quantity is no order yet. */
const isFullOrder = ({ mode, value, amount }: TPOrSLParamsV3): boolean =>
  Boolean(mode && Number(value) && Number(amount));

/** All take-profits and stop-losses of an order in one form. */
const toTPSLOrders = (order: SimpleFuturesOrder) => {
  const { tp_sl_params_for_ui: single, tp_sl_params_for_ui_v3: several } = order;
  // Null means that the order carries neither form. An order with a form but no usable exit gives
  // two empty lists instead.
  if (!single && !several) return null;
  const listOf = (side: 'profit' | 'loss') => {
    const params = single?.[side];
    // The id is built from the order and the side, such as `5_profit` for order 5, so it stays the
    // same each time the lists are rebuilt and differs between the two sides.
    const own = isValidTPOrSL(params)
      ? SimpleFuturesTPSLUtils.convertTPOrSLParamsToV3(params, side, {
          id: `${order.hm_order_id}_${side}`,
          order,
        })
      : undefined;
    // Entries of the list come first and the converted single one last. The filter drops entries
    // whose value or amount is empty, zero or not a number; the single one has passed
    // `isValidTPOrSL` instead.
    return [...(several?.[`${side}_conf_list`] ?? []).filter(isFullOrder), ...(own ? [own] : [])];
  };
  return { profit_conf_list: listOf('profit'), loss_conf_list: listOf('loss') };
};
const useTPSLOrders = (order: SimpleFuturesOrder) => useMemo(() => toTPSLOrders(order), [order]);

/** The bands in which one-click exits may lie, for code without a sheet: in the sheets `problemOf` says what is wrong. */
export const SimpleFuturesTPSLProcessor = {
  getTPOrSLState,
  useTPSLState,
  checkTPSLStateError,
  useOpenTPSLLimit,
  useActiveTPSLLimit,
  useTPSLOrders,
};
