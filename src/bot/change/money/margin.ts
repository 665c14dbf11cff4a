import { $st } from '@/base/texts/translate';
import { isPriceStop, TransferType } from '@/base/trade/orderTypes';
import type { TransferRequest } from '@/bot/change/botActions';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import { fetchGridPreview } from '@/bot/change/gridPreview';
import { defineBotChange } from '@/bot/change/readBot';
import { seenStop } from '@/bot/change/stops/seenStops';
import { transferOfBot, type TransferResult } from '@/bot/change/transferOfBot';
import { previewFields, useChangePreview, withVerdict } from '@/bot/change/useChangePreview';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { latestPrice } from '@/market/ticker/latestPrice';
import { defineRecord, maxWithdrawable } from '@/network/answer/fields';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** Maximum withdrawal and the resulting liquidation prices. */
export const readTransferCheck = withVerdict(defineRecord({ ...previewFields, max_amount: maxWithdrawable }));

/** Checks a margin change. "DW" stands for deposit and withdrawal. */
export const DWMarginParamsCheckAPI = (query: {
  orderId: string;
  type: 'in' | 'out';
  /** Latest price. */
  open_price: string;
  /** Amount in the grid's quote coin. */
  extra_margin: string;
}) => {
  const { orderId, ...body } = query;
  return fetchGridPreview(orderId, 'margin_transfer_check', body, readTransferCheck);
};

export type Direction = 'in' | 'out';

interface MarginChange {
  direction: Direction;
  /** In units of `coin`. */
  amount: string;
  /** Coin that the user pays with: the grid's quote coin by default. Coin-margined grids also accept dollars. */
  coin?: string;
}

/** Converts dollars to the coin of a coin-margined grid. Its pair is inverted: `price` is that of a dollar in coins. */
const coinsFor = (dollars: string, price: string) =>
  new SafeDecimal(dollars).times(price).toDecimalPlaces(8, SafeDecimal.ROUND_DOWN).toFixed();

/** Margin that a coin-margined grid gets for an amount of dollars at the latest price. Undefined while loading. */
export const marginForDollars = (bot: ExchangeOrder, dollars: string): string | undefined => {
  const price = latestPrice(bot);
  return price && isPositive(dollars) ? coinsFor(dollars, price) : undefined;
};

/** Preview of a margin change: the new liquidation price and the maximum withdrawal. */
export const useGFDWMarginCheckInfo = (
  bot: ExchangeOrder,
  { direction, amount, coin = bot.quote }: MarginChange,
) =>
  useChangePreview(bot, 'margin', { direction, amount: amount || '0', coin }, (requested, open_price) =>
    DWMarginParamsCheckAPI({
      type: requested.direction,
      extra_margin: requested.coin === bot.quote ? requested.amount : coinsFor(requested.amount, open_price),
      orderId: bot.id,
      open_price,
    }),
  );

/** Body of the request, which also identifies a retry. */
export const marginTransfer = (
  { quote }: Pick<ExchangeOrder, 'quote'>,
  { direction, amount, coin = quote }: MarginChange,
): TransferRequest => ({ type: TransferType.margin, direction, coin, amount });

/** Values by which users decide how much margin a bot can do without: they determine its liquidation price. */
const riskOf = (bot: ExchangeOrder) => {
  const { exchangeGridV4FuturesOrder: grid, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const grids = [grid, hedge?.long, hedge?.short];
  return {
    margin: (grid ?? hedge)?.extra_margin,
    ...seenStop(bot, 'stop-loss'),
    // The investments stand for the size, which changes with each trade of a grid.
    investment: grids.map((one) => one?.quote_investment),
    leverage: grids.map((one) => one?.leverage),
    status: [hedge?.long, hedge?.short].map((side) => side?.isRunning === false),
  };
};

/**
 * Adds margin to a running bot, or withdraws it. `onAccepted` is called when the server has accepted the request, and `onOutcome`
 * when the transfer has ended, which can take minutes.
 */
export const transferMargin = defineBotChange(
  // Added margin lowers the risk, whatever else has changed.
  (bot, { direction }: MarginChange) => (direction === 'out' ? riskOf(bot) : undefined),
  (bot, marginChange: MarginChange, onAccepted?: () => void, onOutcome?: OutcomeReporter<TransferResult>) =>
    transferOfBot(bot, marginTransfer(bot, marginChange), { onAccepted, onOutcome }),
);

interface MarginForm {
  isDeposit: boolean;
  amount: string;
  /** Maximum amount. Undefined while loading, which accepts any amount. */
  avail?: Numeric;
  /** Displayed coin of the amount, and its decimals. */
  unit: string;
  precision: number;
  /** Minimum deposit, only for payments in another coin than the grid's. */
  minAmount?: Numeric;
}

const invalid = (errorMessage: string) => ({ result: false, errorMessage });

/** Validates a margin change. An empty field is invalid, but has no error text. */
export const checkMarginAmount = (form: MarginForm): { result: boolean; errorMessage: string } => {
  const { isDeposit, amount, avail, unit, precision, minAmount } = form;
  if (!amount) return invalid('');
  if (!isPositive(amount)) return invalid($st('please_input_dw_margin'));
  if (isDeposit && minAmount !== undefined && new SafeDecimal(amount).lessThan(minAmount))
    return invalid($st('grid_futures_min_deposite_error', { minAmount: String(minAmount) }));
  const maximum = new SafeDecimal(orNaN(avail));
  // False while the maximum is `NaN`.
  const exceedsMaximum = maximum.lessThan(amount);
  if (!exceedsMaximum) return { result: true, errorMessage: '' };
  // In the texts, `coin` is the maximum, and `quote` its unit.
  const coin = maximum.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
  return invalid(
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

/** Whether to show the stop-loss: withdrawing margin moves the liquidation price closer to it. */
export const stopLossRow = (grid: Stops, isDeposit: boolean) => {
  const { loss_stop_type, stop, stopHigh, loss_stop_limit_price, loss_stop_limit_high_price } = grid;
  const hasLower = stop > 0 || loss_stop_limit_price > 0;
  const hasUpper = stopHigh > 0 || loss_stop_limit_high_price > 0;
  const showStopLoss = !isDeposit && isPriceStop(loss_stop_type) && (hasLower || hasUpper);
  return {
    showStopLoss,
    /** Height of the stops in pixels. Not used by any page at present. */
    stopLossHeight: showStopLoss ? (hasLower ? 36 : 0) + (hasUpper ? 18 : 0) : 0,
  };
};
