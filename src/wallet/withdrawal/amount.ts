import { localeData } from '@/base/texts/localeData';
import { $num } from '@/base/texts/numbers';
import type { Translate } from '@/base/texts/translate';
import { readNumber } from '@/component/form/number/parseNumberInput';
import { localNumber } from '@/network/number/localNumber';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { WalletCoin } from '@/wallet/terms';
import { feeOf } from './fee';

type CoinWithLimits = Pick<WalletCoin, 'display_name' | 'coinName' | 'limits' | 'withdrawPrecision' | 'fee'>;

/** A coin as messages name it. */
export const getCurrencyDisplayName = ({ display_name, coinName }: CoinWithLimits) =>
  display_name || coinName;

/** An amount within a message, to its last digit. */
export const amountText = (amount: Numeric): string => $num(amount);

/** A decimal text as an amount's field shows it, in the signs of its user. */
export const fieldText = (amount: string): string => localNumber(amount, localeData.read().locale, false);

/** The typed amount as a decimal text, understood as in every other field; nothing where it isn't clear. */
export const readAmount = (text: string): string | undefined => {
  const { text: kept, value } = readNumber(text);
  // Without a letter it would be another amount.
  const isWhole = kept.length === text.replaceAll(/\s/g, '').length;
  return value && isWhole ? new SafeDecimal(value).toFixed() : undefined;
};

/** For an amount that can't be understood: how its user writes one. */
export const unclearAmount = (st: Translate): string =>
  st('input_number_like', { example: fieldText('1234.5') });

interface Entered {
  text: string;
  coin: CoinWithLimits;
  /** What may leave; nothing while it isn't known. */
  available?: string;
  /** Between users of the exchange. */
  isInternal?: boolean;
}

/** What is wrong with an amount, in words. */
export const checkQuantityValid = (
  { text, coin, available, isInternal = false }: Entered,
  st: Translate,
): string | undefined => {
  if (!text) return undefined;
  const amount = readAmount(text);
  if (amount === undefined) return unclearAmount(st);
  const name = getCurrencyDisplayName(coin);
  const least = coin.limits?.withdraw?.min;
  const value = new SafeDecimal(amount);
  if (least && value.lessThan(least)) return st('withdraw.limit.min', { min: amountText(least), coin: name });
  if (value.isZero()) return unclearAmount(st);
  if (available !== undefined && value.greaterThan(available))
    return Number(available) === 0
      ? st('withdraw.limit.nobalance')
      : st('withdraw.limit.balance', {
          balance: amountText(NumberCommonUtils.effectiveDecimal(available, 8)),
          coin: name,
        });
  const { withdrawPrecision: precision } = coin;
  if (precision !== undefined && value.decimalPlaces() > precision)
    return st('withdraw.limit.precision', { precision });
  const fee = feeOf(coin, isInternal);
  if (fee && !value.greaterThan(fee)) return st('withdraw_amount_fee', { fee: amountText(fee), coin: name });
  return undefined;
};

/** All that may leave, as far as the coin's decimals go. */
export const mostOf = (available: string, { withdrawPrecision }: CoinWithLimits): string =>
  NumberCommonUtils.effectiveDecimal(available, withdrawPrecision ?? 8);
