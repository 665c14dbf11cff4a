import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import type { Field, Inputs } from '@/earn/dual/strategies/fields';
import { priceAtPercent } from '@/earn/dual/strategies/rules';
import { fieldsOf } from '@/earn/dual/strategies/strategies';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Default of a field. Prices are 3% above the market price (`price`) for sales, 3% below for purchases, undefined without it. */
const defaultInputOf = (
  { unit, suggestions, side: fieldSide }: Field,
  side: DualCoinType,
  price?: string,
) => {
  // Cycle bots, which buy and sell in turns, have a field for each side. For others, the side of the bot applies.
  if (unit === 'price')
    return (
      price && new SafeDecimal(priceAtPercent(fieldSide ?? side, '3', price)).toSignificantDigits(3).toFixed()
    );
  return suggestions?.[0] ?? '0';
};

/** Default inputs of a new form: all required fields, and the selling price or distance of cycle bots. */
export const startingInputs = (kind: DCAutoSubOrderType, side: DualCoinType, price?: string): Inputs =>
  Object.fromEntries(
    fieldsOf(kind, side)
      .filter((field) => field.isRequired || field.side === DualCoinType.base)
      .map((field) => [field.name, defaultInputOf(field, side, price)]),
  );
