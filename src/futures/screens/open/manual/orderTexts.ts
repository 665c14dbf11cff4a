import type { PlainMessageId } from '@/base/texts/translate';
import type { PriceSteps } from '@/futures/pair/gridPrices';
import type { CustomOrderSide } from '@/order/terms';
import type { TriggerPriceType } from '@/order/triggerTerms';

/** Texts for the prices that a trigger can watch. */
export const watchedNames = {
  LASTPRICE: 'tp_sl_latest',
  MARKPRICE: 'tp_sl_mark',
} as const satisfies Record<TriggerPriceType, PlainMessageId>;

/** Texts for the distribution of the prices of a split order. */
export const stepNames = {
  arithmetic: 'grid_arithmetic_short',
  geometric: 'grid_geometric_short',
} as const satisfies Record<PriceSteps, PlainMessageId>;

type SideTexts = Record<CustomOrderSide, PlainMessageId>;

const sideTexts = {
  oneWay: { BUY: 'futures_trade_buy', SELL: 'futures_trade_sell' },
  open: { BUY: 'open_long', SELL: 'open_short' },
  // Selling closes a long position.
  close: { SELL: 'close_long', BUY: 'close_short' },
} as const satisfies Record<string, SideTexts>;

/**
 * Texts for buying and selling. `isHedge`: the pair can have a long and a short position at once, so each order either opens or
 * closes one of them.
 */
export const sideTextsOf = ({ isHedge, isClosing }: Record<'isHedge' | 'isClosing', boolean>): SideTexts => {
  if (!isHedge) return sideTexts.oneWay;
  return isClosing ? sideTexts.close : sideTexts.open;
};
