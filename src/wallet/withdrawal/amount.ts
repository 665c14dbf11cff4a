import { localeData } from '@/base/texts/localeData';
import { $num } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import { readNumber } from '@/component/form/number/parseNumberInput';
import { localNumber } from '@/network/number/localNumber';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ChainCoin } from '@/wallet/coins/chainCoin';
import { feeOf } from './fee';

type CoinWithLimits = Pick<ChainCoin, 'display_name' | 'coinName' | 'limits' | 'withdrawPrecision' | 'fee'>;

/** Name of a coin in messages. */
export const getCurrencyDisplayName = ({ display_name, coinName }: CoinWithLimits) =>
  display_name || coinName;

/** Formats an amount for messages, with all decimals. */
export const amountText = (amount: Numeric): string => $num(amount);

/** Formats a decimal text for number fields: with the user's decimal separator, but without group separators. */
export const localizedFieldText = (amount: string): string =>
  localNumber(amount, localeData.read().locale, { isGrouped: false });

/** Parses typed text like all number fields. Returns a decimal text, or `undefined` if it isn't a clear number. */
export const parseTypedAmount = (text: string): string | undefined => {
  const { text: parsedText, value } = readNumber(text);
  // `readNumber` drops characters that don't belong to a number. "1x5" would become 15, so it is rejected here.
  const isUnchanged = parsedText.length === text.replaceAll(/\s/g, '').length;
  return value && isUnchanged ? new SafeDecimal(value).toFixed() : undefined;
};

/** Error text for unclear numbers, with an example of the user's number format. */
export const unclearNumberText = (st: Translate): string =>
  st('input_number_like', { example: localizedFieldText('1234.5') });

interface AmountInput {
  text: string;
  coin: CoinWithLimits;
  /** Available balance; `undefined` while loading. */
  available?: string;
  /** Internal transfer to another user. */
  isInternal?: boolean;
}

/**
 * The coin's minimum. `undefined` if the fee is as high: it is deducted from the amount, so nothing would be left of the minimum.
 * The amount must then be higher than the fee, which `checkQuantityValid` checks for all coins.
 */
const minAmountOf = ({ limits }: CoinWithLimits, fee: string | undefined) => {
  const minAmount = limits?.withdraw?.min;
  return minAmount && Number(fee) >= minAmount ? undefined : minAmount;
};

/** Returns an error text, or `undefined` for a valid amount and an empty field. */
export const checkQuantityValid = (
  { text, coin, available, isInternal = false }: AmountInput,
  st: Translate,
): string | undefined => {
  if (!text) return undefined;
  const amount = parseTypedAmount(text);
  if (amount === undefined) return unclearNumberText(st);
  const name = getCurrencyDisplayName(coin);
  const value = new SafeDecimal(amount);
  const fee = feeOf(coin, isInternal);
  const minAmount = minAmountOf(coin, fee);
  if (minAmount && value.lessThan(minAmount))
    return st('withdraw.limit.min', { min: amountText(minAmount), coin: name });
  // Coins without a minimum accept any amount above 0.
  if (value.isZero()) return unclearNumberText(st);
  if (available !== undefined && value.greaterThan(available))
    return Number(available) === 0
      ? st('withdraw.limit.nobalance')
      : st('withdraw.limit.balance', {
          balance: amountText(maxWithdrawalOf(available, coin)),
          coin: name,
        });
  const { withdrawPrecision: precision } = coin;
  if (precision !== undefined && value.decimalPlaces() > precision)
    return st('withdraw.limit.precision', { precision });
  if (fee && !value.greaterThan(fee)) return st('withdraw_amount_fee', { fee: amountText(fee), coin: name });
  return undefined;
};

/** Maximum amount, rounded down to the coin's decimals. */
export const maxWithdrawalOf = (available: string, { withdrawPrecision }: CoinWithLimits): string =>
  NumberCommonUtils.effectiveDecimal(available, withdrawPrecision ?? 8);
