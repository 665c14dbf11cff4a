import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { NamedSource } from './transferSources';

/** An account from which money can be transferred: the card, or one of its sources. */
export interface BoardBalance {
  /** The `product_id` of a source, or the `card_id`. */
  key: string;
  name: string;
  coin: string;
  /** "NaN" while unknown. */
  free: string;
  /** Amount reserved by shops. */
  frozen?: string;
  /** The source of money for the card. Undefined for the card itself. */
  source?: NamedSource;
}

/** A transfer as entered by the user, with the names of both accounts. "IN" is a transfer to the card, "OUT" from the card. */
export type BoardTransfer = { from: string; to: string; coin: string; amount: string } & (
  | { direction: 'IN'; source: NamedSource; product_id: string }
  | { direction: 'OUT' }
);

/** Decimals of amounts on cards. Accounts can have more. */
export const cardDecimals = 6;

/**
 * Maximum transfer from an account. `minRemainder`: minimum investment of an earn product, which must stay there unless everything
 * is transferred.
 */
export const maxTransferOf = (free: Numeric, minRemainder: Numeric = 0): string => {
  const roundedBalance = NumberCommonUtils.effectiveDecimal(free, cardDecimals);
  // A balance with more decimals than a transfer can't be emptied.
  const canTransferAll = new SafeDecimal(free).equals(roundedBalance);
  if (canTransferAll) return roundedBalance;
  const maxPart = SafeDecimal.max(0, new SafeDecimal(free).minus(minRemainder));
  return NumberCommonUtils.effectiveDecimal(maxPart, cardDecimals);
};

/** Whether a transfer would leave a part of an investment that is below the minimum of its product. */
export const leavesTooLittle = (amount: Numeric, free: Numeric, minRemainder: Numeric = 0): boolean => {
  const remainder = new SafeDecimal(free).minus(amount);
  return remainder.greaterThan(0) && remainder.lessThan(minRemainder);
};

interface TransferInput {
  payer: BoardBalance;
  /** Name of the receiving account. */
  to: string;
  amount: string;
}

/** Creates the transfer for the selected account. Returns undefined if the source is no longer offered. */
export const toBoardTransfer = (
  sources: readonly BoardBalance[],
  { payer, to, amount }: TransferInput,
): BoardTransfer | undefined => {
  const { name: from, coin, source } = payer;
  const common = { from, to, coin, amount };
  if (!source) return { ...common, direction: 'OUT' };
  const product_id = sources.find(({ key }) => key === payer.key)?.key;
  return product_id === undefined ? undefined : { ...common, direction: 'IN', source, product_id };
};
