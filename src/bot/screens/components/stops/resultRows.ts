import type { FormatNum } from '@/base/texts/numbers';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { profitAtStop, type ReachedStop } from '@/bot/change/stops/profitAtStop';
import { readableProfit } from '@/bot/detail/records/readableAmounts';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { LabelledValue } from '@/component/row/ParamsList';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parseInputPriceToReal, tradedDecimals } from '@/market/coinMargined/inputPrice';
import { coinName } from '@/market/pair/coinName';
import { futuresModeOf } from '@/market/pair/futuresModeOf';
import type { CoinPair } from '@/market/quotation/PairItem';
import { toNumberOrNaN } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { hasUpperAndLowerStop, type StopDraft } from './stopDraft';
import { directionProblem, type StopSubject } from './stopProblem';

const toneOf = (profit: number) => {
  if (profit === 0) return undefined;
  return profit > 0 ? 'rise' : 'fall';
};

interface PercentStop {
  /** Negative for a loss. */
  percent: Numeric;
  /** Investment to which the percentage refers. */
  invested: Numeric;
  coin: string;
}

/** Row with the gain or loss at a percentage of the investment. Empty if a value is missing. */
export const percentResultRows = (
  { percent, invested, coin }: PercentStop,
  num: FormatNum,
): LabelledValue[] => {
  const result = new SafeDecimal(invested).times(percent).div(100);
  if (result.isNaN() || result.isZero()) return [];
  return [
    {
      title: $st(result.isNegative() ? 'bot_stop_loss' : 'bot_stop_gain'),
      value: readableProfit(num, result, coin, { coin: coinName(coin) }),
      tone: toneOf(result.toNumber()),
    },
  ];
};

/** Row with what a bot would have gained or lost at a stop price. Empty if that can't be predicted. */
export const resultRows = (
  bot: ExchangeOrder | undefined,
  stop: ReachedStop,
  num: FormatNum,
  title: PlainMessageId = 'running_stop_result',
): LabelledValue[] => {
  const result = bot && stop.price > 0 ? profitAtStop(bot, stop) : undefined;
  if (!result) return [];
  const { profit, coin, shareText } = result;
  return [
    {
      title: $st(title),
      value: readableProfit(num, profit, coin, { coin: coinName(coin) }),
      tone: toneOf(profit),
      explanation: shareText,
    },
  ];
};

interface DraftContext extends Pick<ReachedStop, 'fees' | 'part'> {
  /** The traded pair. */
  pair: CoinPair;
  latestPrice: string | undefined;
  paysOutDollars: boolean;
}

/** Converts an entered price into one of the traded pair. `NaN` if it is empty. */
const tradedPriceOf = (price: string, { base, quote }: CoinPair): number => {
  const decimals = tradedDecimals(SymbolDataProvider.getSymbol(base, quote));
  return toNumberOrNaN(parseInputPriceToReal(price, decimals, futuresModeOf(base, quote)));
};

/**
 * Rows with what a bot would have gained or lost at the price of a stop that is being edited. Neutral grids have two stop-loss
 * prices. Empty if the stop would end the bot immediately, at another price.
 */
export const draftResultRows = (
  draft: StopDraft,
  subject: StopSubject,
  { pair, latestPrice, paysOutDollars, ...context }: DraftContext,
  num: FormatNum,
): LabelledValue[] => {
  const { bot, side } = subject;
  if (!bot || directionProblem(draft, subject) !== undefined) return [];
  const afterStop = coinsAfterStopOf(bot)[side === 'tp' ? 'takeProfit' : 'stopLoss'];
  const rowsOf = ({ value, closesAt, limit }: StopDraft['level'], title?: PlainMessageId) =>
    resultRows(
      bot,
      {
        ...context,
        price: tradedPriceOf(value, pair),
        limit: closesAt === 'limit' ? tradedPriceOf(limit, pair) : undefined,
        latestPrice: toNumberOrNaN(latestPrice),
        closeMode: paysOutDollars ? BotOrderCloseModel.TO_USDT : afterStop,
      },
      num,
      title,
    );
  if (!hasUpperAndLowerStop(subject, draft.kind)) return rowsOf(draft.level);
  return [
    ...rowsOf(draft.high, 'running_stop_result_upper'),
    ...rowsOf(draft.level, 'running_stop_result_lower'),
  ];
};
