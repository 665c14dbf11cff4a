import { localeData } from '@/base/texts/localeData';
import type { Translate } from '@/base/texts/translate';
import { formatNumber } from '@/network/number/formatNumber';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { WalletCoin } from '@/trade_api/account/walletRecords';

type CoinWithLimits = Pick<WalletCoin, 'display_name' | 'coinName' | 'limits' | 'withdrawPrecision' | 'fee'>;

/** A coin as messages name it. */
export const getCurrencyDisplayName = ({ display_name, coinName }: CoinWithLimits) =>
  display_name || coinName;

/** An amount within a message, to its last digit. */
export const amountText = (amount: Numeric): string => formatNumber(amount, localeData.read().locale);

/** What the app itself writes between thousands: a comma, a point or a space. */
const thousandsSign = () => amountText(10_000).replaceAll(/\d/g, '');

/** Whether a text can be how the app writes thousands: who copies "10,000" doesn't mean 10. */
const isOfThousands = (text: string): boolean =>
  /^[1-9]\d{0,2}([.,])\d{3}$/.exec(text)?.[1] === thousandsSign();

/** A decimal text for an amount's field: where "1.234" would read as thousands, it becomes "1.2340". */
export const fieldText = (amount: string): string => (isOfThousands(amount) ? `${amount}0` : amount);

/** The typed amount as a decimal text. One comma stands for the point; nothing else is put right. */
export const readAmount = (text: string): string | undefined => {
  if (isOfThousands(text)) return undefined;
  const typed = /^\d+,\d+$/.test(text) ? text.replace(',', '.') : text;
  return /^\d+(?:\.\d+)?$/.test(typed) ? new SafeDecimal(typed).toFixed() : undefined;
};

/** What arrives once the network is paid out of the amount; nothing while the fee isn't known. */
export const receivedOf = (amount: string, fee: string | undefined): string | undefined =>
  fee === undefined ? undefined : new SafeDecimal(amount).minus(fee).toFixed();

interface Entered {
  text: string;
  coin: CoinWithLimits;
  /** What may leave; nothing while it isn't known. */
  available?: string;
  /** Between users of the exchange there is no fee. */
  isInternal?: boolean;
}

/** What is wrong with an amount, in words. */
export const checkQuantityValid = (
  { text, coin, available, isInternal = false }: Entered,
  st: Translate,
): string | undefined => {
  if (!text) return undefined;
  const amount = readAmount(text);
  if (amount === undefined) return st('withdraw_amount_invalid');
  const name = getCurrencyDisplayName(coin);
  const least = coin.limits?.withdraw?.min;
  const value = new SafeDecimal(amount);
  if (least && value.lessThan(least)) return st('withdraw.limit.min', { min: amountText(least), coin: name });
  if (value.isZero()) return st('withdraw_amount_invalid');
  if (available !== undefined && value.greaterThan(available))
    return Number(available) === 0
      ? st('withdraw.limit.nobalance')
      : st('withdraw.limit.balance', {
          balance: amountText(NumberCommonUtils.effectiveDecimal(available, 8)),
          coin: name,
        });
  if (value.decimalPlaces() > coin.withdrawPrecision)
    return st('withdraw.limit.precision', { precision: coin.withdrawPrecision });
  if (!isInternal && coin.fee && !value.greaterThan(coin.fee))
    return st('withdraw_amount_fee', { fee: amountText(coin.fee), coin: name });
  return undefined;
};

/** All that may leave, as far as the coin's decimals go. */
export const mostOf = (available: string, { withdrawPrecision }: CoinWithLimits): string =>
  NumberCommonUtils.effectiveDecimal(available, withdrawPrecision);
