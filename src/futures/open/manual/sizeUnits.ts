import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { InvestSymbolSide } from '@/order/terms';
import type { SizedOrder } from './futuresOrder';

// Users enter the size of an order in one of three units (`investSide`): its quantity ("base"), its value ("quote") or its margin
// ("cost"). Limits of the size, such as `canBuy`, only know two: quantities if the user enters a quantity, otherwise values.

/** The size of an order in the unit of its limits. */
export const sizeForLimits = (
  investSide: InvestSymbolSide,
  { quantity, value }: Pick<SizedOrder, 'quantity' | 'value'>,
): SafeDecimal => (investSide === 'base' ? quantity : value);

/** Converts a limit into the unit that the user enters. */
export const toEnteredUnit = (
  limit: Numeric,
  { investSide, leverage }: { investSide: InvestSymbolSide; leverage?: number },
): SafeDecimal => new SafeDecimal(limit).div(investSide === 'cost' ? leverage || 1 : 1);
