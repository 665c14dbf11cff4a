import { $st } from '@/base/texts/translate';
import { CalculateUtils } from '@/futures/account/CalculateUtils';
import { orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { tradeError } from '@/order/errors/tradeErrors';
import { TradeValidator } from '@/order/submit/TradeValidator';
import type { FutureUIOrderParams, SizedForm } from './futuresOrder';
import { verifyEsNotionalGtMaxEs as verifyPositionValue } from './orderLimitErrors';
import { sizeForLimits, toEnteredUnit } from './sizeUnits';

// Checks of futures orders that depend on the account: its state, its balance, and the position that an order opens or closes.

/** Throws while the exchange takes no orders from the account. */
export const verifyRiskState = ({ riskState = 'TRADING' }: Pick<FutureUIOrderParams, 'riskState'>) => {
  if (riskState !== 'TRADING' && riskState !== 'HOLDING') throw tradeError('TRADE_ACCOUNT_IN_LIQUIDATION');
};

/** Whether an order only closes a position. In one-way mode, each order first closes an opposite one, by the quantity `closing`. */
export const closesOnly = ({ reduceOnly = false, closing = '0', quantity }: SizedForm): boolean =>
  reduceOnly || (quantity.greaterThan(0) && quantity.lessThanOrEqualTo(closing));

/**
 * Orders that open a position need margin, and a leverage that allows the position's size. `esNotional` is the estimated value of
 * the position after the order.
 */
export const verifyOpening = (order: SizedForm) => {
  const { available, canBuy, leverageConfigRow, maxLeverage = Number.NaN, esNotional, investSide } = order;
  const availableMargin = new SafeDecimal(orNaN(available));
  if (availableMargin.isNaN()) throw tradeError('TRADE_ACCOUNT_NOT_READY');
  // Without margin, an order can still close an opposite position, which `canBuy` includes.
  const canTradeNothing = canBuy !== undefined && new SafeDecimal(canBuy).lessThanOrEqualTo(0);
  if (!availableMargin.greaterThan(0) && canTradeNothing)
    throw tradeError('TRADE_CHANGED_LEVERAGED_LOW_MARGIN');
  // The user's leverage is above the pair's maximum, which the exchange can lower.
  if (!leverageConfigRow)
    throw {
      code: 'LEVERAGE_EXCEEDED',
      message: $st('simple_futures_leverage_symbol_changed_exceeded', { leverage: maxLeverage }),
    };
  verifyPositionValue(esNotional, leverageConfigRow.maxNotional, investSide);
};

/**
 * Rejects purchases and sales that are larger than the balance allows, or than the position that they close. `canBuy` is that
 * maximum: a quantity if the user enters a quantity, otherwise an order value.
 */
export const verifyCanBuy = (order: SizedForm) => {
  const { canBuy, investSide, symbol, side, positionMode, reduceOnly = false, filled = 0 } = order;
  // The parts of a split order have no maximum of their own, as they are checked together.
  if (canBuy === undefined || canBuy === '') return;
  if (!sizeForLimits(investSide, order).greaterThan(canBuy)) return;
  const positionSide = CalculateUtils.getPositionSide(positionMode, reduceOnly, side);
  if (CalculateUtils.isClosePosition(side, positionSide))
    throw tradeError('CLOSE_POSITION_MORE_THAN_CAN_BUY');
  // Users enter the whole amount of an edited order, including its filled part.
  const maxAmount = toEnteredUnit(canBuy, order).plus(filled);
  const max = TradeValidator.formatValue(maxAmount, symbol, investSide, SafeDecimal.ROUND_DOWN);
  throw tradeError(investSide === 'base' ? 'TRADE_BASE_TOO_HIGH' : 'TRADE_QUOTE_TOO_HIGH', { max });
};
