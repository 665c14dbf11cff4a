import { botData } from '@/bot/card/botState';
import { type LiquidationPrice, liquidationValueOf } from '@/bot/futuresGrid/liquidationPrice';
import type { TradeInfo } from '@/bot/futuresGrid/tradeInfo';
import { startPriceOf } from '@/bot/grid/gridForm';
import { convertToGridProRequestParams } from '@/bot/grid/request';
import { calculateOpenPositionCoinValue } from '@/bot/grid/spotGrid';
import { isPositive } from '@/bot/isPositive';
import type { LoanGridForm } from '@/bot/loanGrid/loanGridForm';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrZero } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';
import type { Fields } from '@/network/request/requests';
import { isRecord } from '@/network/values';
import type { BotSeed } from './seed';

/** Amounts that the record of a grid contains from the start. */
const noPayments = { profit_withdrawn: 0, profit_reduce: 0, profit_reinvest: 0 };

interface Options {
  /** Has the liquidation prices, with the same names as in a record. */
  info?: TradeInfo;
  /** The bot whose settings are copied. Its leader can get a share of the profit. */
  seed?: BotSeed;
}

/**
 * Converts the request for a new grid or hedge into a bot that waits for its start, to calculate with it. `startPrice`: price of
 * the traded pair at which it will start. Undefined without a price.
 */
export const unstartedGrid = (
  { type, base, quote, ...request }: Fields,
  startPrice: Numeric | undefined,
  { info, seed }: Options,
): ExchangeOrder | undefined => {
  if (!isPositive(startPrice)) return undefined;
  const start = { ...noPayments, ...info, condition: startPrice, condition_triggered: false };
  // Only hedges have these fields, with the settings of their grids.
  const sides = Object.entries({ long: request.long, short: request.short }).flatMap(([name, side]) =>
    isRecord(side) ? [[name, { ...side, ...start, extra_margin: 0 }] as const] : [],
  );
  const data = {
    ...request,
    ...start,
    ...Object.fromEntries(sides),
    extra_margin: toNumberOrZero(request.extra_margin_amount),
    share_ratio: seed && botData(seed.order).share_ratio,
  };
  return convertToExchangeOrder({
    hm_order_type: type,
    base,
    quote,
    status: 'open',
    copy_type: seed?.copyType,
    copy_from: seed?.copyFrom,
    hm_order_data: data,
  });
};

/** Like `unstartedGrid`, but from the form of a spot grid, with or without a loan. Doesn't validate the form. */
export const unstartedSpotGrid = (
  form: LoanGridForm,
  { liquidation, seed }: Pick<Options, 'seed'> & { liquidation?: LiquidationPrice },
): ExchangeOrder | undefined => {
  const request = convertToGridProRequestParams(form);
  // If the user invests both coins, `invest` is only the size of each order, so the investment is calculated.
  const need = form.useAllCoins ? calculateOpenPositionCoinValue(form) : undefined;
  return unstartedGrid(
    {
      ...request,
      leverage: form.leverageRate,
      // The request only contains it after validation.
      moving_trailing_up_param: form.movingTrailingUpParam,
      ...(need && { base_total_investment: need.needBase, quote_total_investment: need.needQuote }),
    },
    startPriceOf(form),
    { info: { estimate_liquidation_price_down: liquidation && liquidationValueOf(liquidation) }, seed },
  );
};
