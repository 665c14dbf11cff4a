import { SafeDecimal } from '@/network/number/SafeDecimal';

/** Decimals of amounts of ordinary money. */
export const fiatPrecision = 2;
const coinPrecision = 8;

/** What the typed amount is: money to pay, or coins to get. */
export type InputMode = 'fiat' | 'crypto';
export const precisionOf = { fiat: fiatPrecision, crypto: coinPrecision } as const;

/** Decimals that say something about an estimate. */
export const estimatePrecision = (coins: number | string): number => (Number(coins) >= 1 ? 4 : coinPrecision);

/** The text if it can become an amount; a comma is a point. */
export const acceptAmount = (text: string, mode: InputMode): string | undefined => {
  const typed = text
    .replace(',', '.')
    .replace(/^\./, '0.')
    .replace(/^0+(?=\d)/, '');
  const [, decimals = ''] = typed.split('.');
  return /^\d{0,10}(\.\d*)?$/.test(typed) && decimals.length <= precisionOf[mode] ? typed : undefined;
};

interface Terms {
  /** The price of one coin. */
  rate?: string;
  /** In ordinary money; without them everything passes. */
  min?: string;
  max?: string;
}

type Verdict = 'empty' | 'tooMuch' | 'tooLittle' | 'payable';

/** What an entry comes to. Coins are cut and money is rounded up, so that nobody is promised more than they get. */
export const readPurchase = (text: string, mode: InputMode, { rate, min, max }: Terms) => {
  const typed = new SafeDecimal(text || 0);
  const price = Number(rate) > 0 ? new SafeDecimal(rate) : undefined;
  const isFiat = mode === 'fiat';
  const inInput = (
    limit: string | undefined,
    rounding: typeof SafeDecimal.ROUND_UP | typeof SafeDecimal.ROUND_DOWN,
  ) => {
    if (limit === undefined) return undefined;
    if (isFiat) return new SafeDecimal(limit);
    return price && new SafeDecimal(limit).div(price).toDecimalPlaces(coinPrecision, rounding);
  };
  const payMin = inInput(min, SafeDecimal.ROUND_UP);
  const payMax = inInput(max, SafeDecimal.ROUND_DOWN);
  const verdict = ((): Verdict => {
    if (!typed.greaterThan(0)) return 'empty';
    if (payMax && typed.greaterThan(payMax)) return 'tooMuch';
    return payMin && typed.lessThan(payMin) ? 'tooLittle' : 'payable';
  })();
  const pay = isFiat
    ? typed
    : price && typed.times(price).toDecimalPlaces(fiatPrecision, SafeDecimal.ROUND_UP);
  const coins = isFiat
    ? price && typed.div(price).toDecimalPlaces(coinPrecision, SafeDecimal.ROUND_DOWN)
    : typed;
  return {
    verdict,
    payMin: payMin?.toFixed(),
    payMax: payMax?.toFixed(),
    payAmount: pay?.toFixed(),
    coinAmount: coins?.toFixed(),
  };
};
