import { $st } from '@/base/texts/translate';
import { isPriceStop, TransferType } from '@/base/trade/orderTypes';
import type { TransferRequest } from '@/bot/change/botActions';
import { type Moved, type Tell, transferOfBot } from '@/bot/change/changeBot';
import { checkGrid } from '@/bot/change/checkGrid';
import { checkFields, useChangePreview, withVerdict } from '@/bot/change/useChangePreview';
import { isPositive } from '@/bot/isPositive';
import { latestPrice } from '@/bot/latestPrice';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { defineRecord, maxWithdrawable } from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** What can move out of a grid, and where it would be liquidated then. */
export const readTransferCheck = withVerdict(defineRecord({ ...checkFields, max_amount: maxWithdrawable }));

export const DWMarginParamsCheckAPI = (query: {
  orderId: string;
  type: 'in' | 'out';
  open_price: string;
  extra_margin: string;
}) => {
  const { orderId, ...body } = query;
  return checkGrid(orderId, 'margin_transfer_check', body, readTransferCheck);
};

export type Direction = 'in' | 'out';

interface MarginMove {
  direction: Direction;
  amount: string;
  /** What is paid with, where that is another coin than the grid's. */
  coin?: string;
}

/** The pair of a coin-margined grid tells what a dollar is worth in its coin. */
const boughtWith = (dollars: string, price: string) =>
  new SafeDecimal(dollars).times(price).toDecimalPlaces(8, SafeDecimal.ROUND_DOWN).toFixed();

/** What dollars bring a coin-margined grid as margin, at the latest price; nothing while that isn't known. */
export const marginForDollars = (bot: ExchangeOrder, dollars: string): string | undefined => {
  const price = latestPrice(bot);
  return price && isPositive(dollars) ? boughtWith(dollars, price) : undefined;
};

/** Where a grid would be liquidated with another margin, and how much of it can leave. */
export const useGFDWMarginCheckInfo = (
  bot: ExchangeOrder,
  { direction, amount, coin = bot.quote }: MarginMove,
) =>
  useChangePreview(bot, 'margin', { direction, amount: amount || '0', coin }, (wanted, open_price) =>
    DWMarginParamsCheckAPI({
      type: wanted.direction,
      extra_margin: wanted.coin === bot.quote ? wanted.amount : boughtWith(wanted.amount, open_price),
      orderId: bot.id,
      open_price,
    }),
  );

/** What is asked of the servers, and by what the next try is known as the same. */
export const marginTransfer = (
  { quote }: Pick<ExchangeOrder, 'quote'>,
  { direction, amount, coin = quote }: MarginMove,
): TransferRequest => ({ type: TransferType.margin, direction, coin, amount });

/** Gives a running bot more margin, or takes some back. */
export const moveMargin = (
  bot: ExchangeOrder,
  move: MarginMove,
  onAccepted?: () => void,
  tell?: Tell<Moved>,
) => transferOfBot(bot, marginTransfer(bot, move), { onAccepted, tell });

interface MarginForm {
  isDeposit: boolean;
  amount: string;
  /** What the user can add, or take out: no amount is too much while that isn't known. */
  avail?: Numeric;
  /** The coin of the amount, as it is shown, and its decimals. */
  unit: string;
  precision: number;
  /** Where the margin is paid in another coin. */
  minAmount?: Numeric;
}

const wrong = (errorMessage: string) => ({ result: false, errorMessage });

/** Whether an amount can move, and what is wrong with it. */
export const checkMarginAmount = (form: MarginForm): { result: boolean; errorMessage: string } => {
  const { isDeposit, amount, avail, unit, precision, minAmount } = form;
  if (!amount) return wrong('');
  if (!isPositive(amount)) return wrong($st('please_input_dw_margin'));
  if (isDeposit && minAmount !== undefined && new SafeDecimal(amount).lessThan(minAmount))
    return wrong($st('grid_futures_min_deposite_error', { minAmount: String(minAmount) }));
  const most = new SafeDecimal(orNaN(avail));
  if (!most.lessThan(amount)) return { result: true, errorMessage: '' };
  const coin = most.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
  return wrong(
    $st(isDeposit ? 'grid_margin_deposit_not_enough' : 'grid_margin_withdrawn_not_enough', {
      coin,
      quote: unit,
    }),
  );
};

type Stops = Pick<
  FuturesGridOrder,
  'loss_stop_type' | 'stop' | 'stopHigh' | 'loss_stop_limit_price' | 'loss_stop_limit_high_price'
>;

/** Whether the stop-loss is worth a row: less margin brings the liquidation nearer to it. */
export const stopLossRow = (grid: Stops, isDeposit: boolean) => {
  const { loss_stop_type, stop, stopHigh, loss_stop_limit_price, loss_stop_limit_high_price } = grid;
  const hasLower = stop > 0 || loss_stop_limit_price > 0;
  const hasUpper = stopHigh > 0 || loss_stop_limit_high_price > 0;
  const showStopLoss = !isDeposit && isPriceStop(loss_stop_type) && (hasLower || hasUpper);
  return {
    showStopLoss,
    stopLossHeight: showStopLoss ? (hasLower ? 36 : 0) + (hasUpper ? 18 : 0) : 0,
  };
};
