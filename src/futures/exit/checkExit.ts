import { $st } from '@/base/texts/translate';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { TradeError } from '../order/tradeErrors';
import type { FuturePositionSide } from '../terms/orders';
import { type ExitMode, TPSLUtils } from './TPSLUtils';

const textIds = {
  SL_LIQ_OFFSET_LIMIT: 'sl_liq_offset_limit',
  PRICE_MISSING: 'tpsl_price_missing',
  PRICE_TOO_LOW: 'tpsl_price_too_low',
  PRICE_TOO_HIGH: 'tpsl_price_too_high',
  LIMIT_PRICE_MISSING: 'tpsl_limit_price_missing',
  CLOSE_QTY_MISSING: 'tpsl_close_qty_missing',
  CLOSE_QTY_TOO_HIGH: 'tpsl_close_qty_too_high',
  GUARD_UNFIT: 'tpsl_guard_unfit',
} as const;
type TPSLErrorCode = keyof typeof textIds;

/** The input that an error belongs to; the trigger price when there is none. */
export type ErrorFiledName = 'OrderPriceField' | 'CloseQtyField';

export interface TPSLError extends TradeError {
  code: TPSLErrorCode;
  field?: ErrorFiledName;
  data?: {
    /** The bound that is broken. */
    price: string;
    /** `LT`: the price lies below the bound, and has to be above. */
    condition?: 'LT' | 'GT';
  };
}

export const tpslError = (
  code: TPSLErrorCode,
  { field, data }: Pick<TPSLError, 'field' | 'data'> = {},
): TPSLError => {
  const id = textIds[code];
  return {
    code,
    message: $st(id, { price: ` ${data?.price ?? ''}` }, id),
    ...(field && { field }),
    ...(data && { data }),
  };
};

interface Checked {
  triggerPrice: Numeric;
  /** The price that the trigger watches; for an order that waits, the price at which it will open. */
  curPrice?: Numeric;
  side: FuturePositionSide;
  mode: ExitMode;
  /** Where the position would be liquidated, when that is to be compared. */
  liqPrice?: Numeric;
  /** How far from there a stop-loss has to stay, as a part of that price. */
  limit?: Numeric;
  field?: ErrorFiledName;
}

/** A trigger must lie ahead: one that is met already would close the position at once. */
export const checkTriggerPriceError = ({
  triggerPrice,
  curPrice,
  side,
  mode,
  liqPrice,
  limit,
  field,
}: Checked): TPSLError | undefined => {
  const price = new SafeDecimal(triggerPrice);
  const [current, liquidation] = [new SafeDecimal(curPrice), new SafeDecimal(liqPrice)];
  const isAbove = TPSLUtils.getTriggerType(mode, side) === 'GREATER_EQUAL';
  if (!price.greaterThan(0)) return tpslError(field ? 'LIMIT_PRICE_MISSING' : 'PRICE_MISSING', { field });
  const bound = { price: current.toFixed() };
  if (current.greaterThan(0) && isAbove && price.lessThanOrEqualTo(current))
    return tpslError('PRICE_TOO_LOW', { field, data: bound });
  if (current.greaterThan(0) && !isAbove && price.greaterThanOrEqualTo(current))
    return tpslError('PRICE_TOO_HIGH', { field, data: bound });

  if (mode === 'tp' || !liquidation.greaterThan(0)) return undefined;
  const nearest = liquidation.times(new SafeDecimal(limit).times(isAbove ? -1 : 1).plus(1));
  const isBeyond = isAbove ? price.greaterThanOrEqualTo(nearest) : price.lessThanOrEqualTo(nearest);
  return isBeyond
    ? tpslError('SL_LIQ_OFFSET_LIMIT', {
        field,
        data: { condition: isAbove ? 'GT' : 'LT', price: nearest.toFixed() },
      })
    : undefined;
};
