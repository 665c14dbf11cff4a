import type { FuturesPosition } from '@/futures/account/customAsset';
import { positionAt } from '@/futures/account/positionAt';
import { getTotalProfit, heldBy, investedIn, keptOf } from '@/futures/oneClick/figures';
import type { OneClickPosition } from '@/futures/oneClick/OneClickPosition';
import type { FeeRate, PaidRate } from '@/futures/pair/feeRates';
import type { UpToNow } from '@/futures/records/positionRecords';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** How much is closed, in the units of the traded pair and without a sign, and at which price. */
export interface Closing {
  quantity: Numeric;
  price: Numeric;
  rates: FeeRate;
  pays: PaidRate;
}

const feeOf = ({ quantity, price, rates, pays }: Closing) =>
  new SafeDecimal(quantity).times(price).times(rates[pays]);

/** What closing brings, in the quote coin. Once all is closed, both add up to what the position's record says. */
export interface CloseResult {
  /** Of what is closed: its gain, after the fee of closing it and its share of all that the position has paid so far. */
  result: SafeDecimal;
  /** What parts have brought that were closed before; 0 where there were none. */
  booked: SafeDecimal;
}

/**
 * What belongs to the parts of a position that are closed. Of all fees and funding, what is still held bears as much as its opening
 * was of everything traded.
 */
const bookedOf = (
  { profit, costs }: Pick<UpToNow, 'profit' | 'costs'>,
  { opening, traded }: { opening: SafeDecimal; traded: SafeDecimal },
): SafeDecimal => {
  const share = traded.greaterThan(opening) ? opening.div(traded) : new SafeDecimal(1);
  return profit.plus(costs.times(new SafeDecimal(1).minus(share)));
};

/** `upToNow`: what a position opened by hand has brought; nothing while that isn't known. */
export const resultByHand = (
  position: Pick<FuturesPosition, 'positionQuantity' | 'avgPrice'>,
  { quantity, ...closing }: Closing,
  upToNow?: UpToNow,
): CloseResult => {
  if (!upToNow) return { result: new SafeDecimal(Number.NaN), booked: new SafeDecimal(Number.NaN) };
  const { profit, costs, fees } = upToNow;
  const held = new SafeDecimal(position.positionQuantity).abs();
  const opening = held.times(position.avgPrice);
  const booked = profit.isZero()
    ? profit
    : bookedOf({ profit, costs }, { opening, traded: fees.abs().div(closing.rates.taker) });
  const result = new SafeDecimal(positionAt(position, closing.price).unrealizedPnl)
    .plus(profit)
    .plus(costs)
    .minus(booked)
    .minus(feeOf({ ...closing, quantity: held }));
  return { result: result.times(quantity).div(held), booked };
};

const told = (figure?: string) => new SafeDecimal(figure ?? Number.NaN);

/** What the closed parts of a one-click position have brought, before others get their share of it. */
const bookedOneClick = (order: OneClickPosition): SafeDecimal => {
  const [bought, sold] = [told(order.amount_long), told(order.amount_short)];
  const opening = heldBy(order).times(told(order.active_position_avg_price));
  const profit = bought.plus(sold).plus(opening);
  const costs = told(order.quote_amount).minus(investedIn(order)).minus(profit);
  return bookedOf({ profit, costs }, { opening: opening.abs(), traded: bought.abs().plus(sold.abs()) });
};

/** What its user keeps of a one-click position. */
export const resultOfOneClick = (order: OneClickPosition, { quantity, ...closing }: Closing): CloseResult => {
  const held = heldBy(order).abs();
  const isPartClosed = Number(order.qty_long) && Number(order.qty_short);
  const booked = isPartClosed ? keptOf(order, bookedOneClick(order)) : new SafeDecimal(0);
  const gain = getTotalProfit(order, closing.price).minus(feeOf({ ...closing, quantity: held }));
  return { result: keptOf(order, gain).minus(booked).times(quantity).div(held), booked };
};
