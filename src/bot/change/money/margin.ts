import { TransferType } from '@/base/trade/orderTypes';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { fetchGridPreview } from '@/bot/change/gridPreview';
import { seenStop } from '@/bot/change/stops/seenStops';
import { transferOfBot, type TransferResult } from '@/bot/change/transferOfBot';
import { previewFields, useChangePreview, withDefaultResult } from '@/bot/change/useChangePreview';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { latestPrice } from '@/market/ticker/latestPrice';
import { defineRecord, maxWithdrawable } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { TransferRequest } from './fundRequests';

// Users can add margin to a running futures grid, or withdraw it, which moves its liquidation price. `marginForm.ts` has the rules of
// the form.

/** Reads the preview of a withdrawal, of margin or of profit: its maximum, and the resulting liquidation prices. */
export const readTransferCheck = withDefaultResult(
  defineRecord({ ...previewFields, max_amount: maxWithdrawable }),
);

/** Requests the preview of a margin change. "DW" stands for deposit and withdrawal. */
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

/**
 * Preview of a margin change while the user enters the amount: the new liquidation price and the maximum withdrawal. "GFDW" stands
 * for futures grids, deposit and withdrawal.
 */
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
export const marginRequestOf = (
  { quote }: Pick<ExchangeOrder, 'quote'>,
  { direction, amount, coin = quote }: MarginChange,
): TransferRequest => ({ type: TransferType.margin, direction, coin, amount });

/**
 * Values by which users decide how much margin to withdraw, as they determine the liquidation price. A withdrawal isn't sent if
 * another device has changed one of them while the form was open.
 */
const riskOf = (bot: ExchangeOrder) => {
  const { exchangeGridV4FuturesOrder: grid, exchangeGridV4FuturesHedgeGridOrder: hedge } = bot;
  const grids = [grid, hedge?.long, hedge?.short];
  return {
    margin: (grid ?? hedge)?.extra_margin,
    ...seenStop(bot, 'stop-loss'),
    // Compared instead of the size of the position, which changes with each trade of the grid.
    investment: grids.map((one) => one?.quote_investment),
    leverage: grids.map((one) => one?.leverage),
    // Whether one of the two grids of a hedge grid has closed.
    status: [hedge?.long, hedge?.short].map((side) => side?.isRunning === false),
  };
};

/**
 * Adds margin to a running bot, or withdraws it. `onAccepted` is called when the server has accepted the request, and `onOutcome`
 * when the transfer has ended, which can take minutes.
 */
export const transferMargin = defineBotChange({
  // Only for withdrawals: added margin lowers the risk, whatever else has changed.
  ifUnchanged: (bot, { direction }: MarginChange) => (direction === 'out' ? riskOf(bot) : undefined),
  run: (
    bot,
    marginChange: MarginChange,
    onAccepted?: () => void,
    onOutcome?: OutcomeReporter<TransferResult>,
  ) => transferOfBot(bot, marginRequestOf(bot, marginChange), { onAccepted, onOutcome }),
});
