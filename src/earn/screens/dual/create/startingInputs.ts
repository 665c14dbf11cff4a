import type { DCAutoSubOrderType } from '@/earn/dual/bot/autoTerms';
import type { Field, Inputs } from '@/earn/dual/strategies/fields';
import { priceAtPercent } from '@/earn/dual/strategies/rules';
import { fieldsOf } from '@/earn/dual/strategies/strategies';
import { DualCoinType } from '@/earn/dual/terms';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const { base: selling } = DualCoinType;

/** 3% above the market price for selling, 3% below it for buying. Undefined while the market price is unknown. */
const defaultPrice = (side: DualCoinType, marketPrice?: string) =>
  marketPrice && new SafeDecimal(priceAtPercent(side, '3', marketPrice)).toSignificantDigits(3).toFixed();

const defaultInputOf = (field: Field, botSide: DualCoinType, marketPrice?: string) => {
  // Cycle bots, which buy and sell in turns, have a field for each side. For others, the side of the bot applies.
  if (field.unit === 'price') return defaultPrice(field.side ?? botSide, marketPrice);
  return field.suggestions?.[0] ?? '0';
};

/** All required fields. Cycle bots also start with a selling price or distance, which is optional. */
const hasDefault = ({ isRequired, side }: Field) => isRequired || side === selling;

/**
 * Default inputs of the form for a new dual bot, which buys or sells a coin once the market reaches a price. `side`: whether the
 * bot starts by selling or by buying.
 */
export const startingInputs = (kind: DCAutoSubOrderType, side: DualCoinType, marketPrice?: string): Inputs =>
  Object.fromEntries(
    fieldsOf(kind, side)
      .filter(hasDefault)
      .map((field) => [field.name, defaultInputOf(field, side, marketPrice)]),
  );
