import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { GridFuturesTrend } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { calcGridStopPNL } from '@/bot/change/stops/gridStopResult';
import { readableProfit } from '@/bot/detail/records/readableAmounts';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { hasMovingRange } from '@/bot/read/spotGridRecord';
import type { LabelledValue } from '@/component/row/ParamsList';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { toOptionalText } from '@/network/answer/fields';
import { returnFormat } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';

interface Stop {
  /** The bot with its current profit. */
  bot: ExchangeOrder | undefined;
  symbol: ExchangeSymbol | undefined;
  /** Displayed price of the stop. */
  price: string;
  /** The user's fee rate. Empty while loading. */
  feeRate: string;
}

/** Estimated total profit of a running futures grid if it ends at a price. Undefined if it can't be calculated. */
export const futuresResultAt = ({ bot, symbol, price, feeRate }: Stop): string | undefined => {
  const grid = bot?.exchangeGridV4FuturesOrder;
  const canEstimate =
    grid &&
    grid.trendForUI !== GridFuturesTrend.no_trend &&
    !grid.isConditionAndNotTriggered &&
    !hasMovingRange(botData(bot));
  const stop = parseInputPriceToReal(price, tradedDecimals(symbol), grid?.mode);
  if (!canEstimate || !stop || !isPositive(grid.latestPrice)) return undefined;
  const { latestPrice, position, totalProfit } = grid;
  const fee = new SafeDecimal(feeRate || Number.NaN);
  const result = calcGridStopPNL(
    {
      top: String(grid.high),
      bottom: String(grid.low),
      count: String(grid.number),
      gridType: grid.gridType ?? 'arithmetic',
      perVolume: toOptionalText(botData(bot).per_volume) ?? Number.NaN,
      // `calcGridStopPNL` is made for spot grids: it adds up two balances, and subtracts the investment. A futures grid has a
      // position instead of the first balance. The second one is chosen so that both are worth the current profit at the current
      // price. As that is a profit already, there is no investment to subtract.
      baseAmount: position,
      quoteAmount: new SafeDecimal(totalProfit).minus(new SafeDecimal(position).times(latestPrice)),
      totalCost: 0,
      profitWithdrawn: 0,
      // Fees reduce the proceeds of a sale, and add to the cost of a purchase, which closes a short position.
      feeRate: position < 0 ? fee.negated() : fee,
    },
    stop,
    latestPrice,
  );
  return result === undefined || new SafeDecimal(result).isNaN() ? undefined : result;
};

/** Row with what the bot would have gained or lost at the price of its stop. Empty until it can be calculated. */
export const futuresResultRows = (stop: Stop, num: FormatNum): LabelledValue[] => {
  const result = futuresResultAt(stop);
  const grid = stop.bot?.exchangeGridV4FuturesOrder;
  if (!result || !grid) return [];
  const share = num(new SafeDecimal(result).div(grid.totalCost || Number.NaN), returnFormat);
  return [
    {
      title: $st('running_stop_result'),
      value: `${readableProfit(num, result, stop.bot?.quote ?? '', { coin: stop.symbol?.quoteDisplay })} (${share})`,
      tone: Number(result) < 0 ? 'fall' : 'rise',
    },
  ];
};
