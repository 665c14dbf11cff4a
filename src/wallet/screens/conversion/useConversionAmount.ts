import { usePageActive } from '@/base/activity/usePageActive';
import { useStr } from '@/base/texts/translate';
import { useBusyOrUnanswered } from '@/change/recovery/unanswered';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useTicker } from '@/market/ticker/useTicker';
import { NumberCommonUtils } from '@/network/number/NumberCommonUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { conversionDedupeKeyOf, conversionLockKey } from '@/wallet/conversion/conversion';
import {
  conversionDecimals,
  conversionRangeOf,
  conversionRangeProblem,
} from '@/wallet/conversion/conversionLimits';
import { ownAmountProblem } from '@/wallet/conversion/ownAmount';
import { useSwapSymbolLimit } from '@/wallet/conversion/useSwapSymbolLimit';
import { useTransferableAmount } from '@/wallet/transfer/transferableAmount';
import { parseTypedAmount } from '@/wallet/withdrawal/amount';

/** Checks the amount that the user has entered for a conversion against the balance and the current limits. */
export const useConversionAmount = (symbol: ExchangeSymbol, side: 'buy' | 'sell', text: string) => {
  const st = useStr();
  const { base, quote, baseDisplay, quoteDisplay } = symbol;
  const [paidCoin, paidCoinName] = side === 'buy' ? [quote, quoteDisplay] : [base, baseDisplay];
  // "BOT_ACCOUNT" is the spot account.
  const available = useTransferableAmount('BOT_ACCOUNT', paidCoin);
  const price = useTicker({ base, quote })?.latest;
  const limits = useSwapSymbolLimit({
    base,
    quote,
    currentPrice: price ?? 0,
    isFocused: usePageActive(),
  });
  // `effectiveDecimal` truncates the maximum, which must not exceed what the order book offers.
  const range =
    price && limits
      ? conversionRangeOf(symbol, side, { ...limits, price }, NumberCommonUtils.effectiveDecimal)
      : undefined;

  const typedAmount = parseTypedAmount(text);
  // Truncated to the decimals that an order can have.
  const amount =
    typedAmount &&
    new SafeDecimal(typedAmount)
      .toDecimalPlaces(conversionDecimals(symbol, side).payment, SafeDecimal.ROUND_DOWN)
      .toFixed();
  const dedupeKey = conversionDedupeKeyOf({ base, quote, side, amount: amount ?? '' });
  const mayBePending = useBusyOrUnanswered(conversionLockKey, dedupeKey);
  const getProblem = () => {
    // A pending conversion may already have used the balance, so neither the balance nor the limits count as a problem.
    if (mayBePending) return undefined;
    const ownProblem = ownAmountProblem(text, { available, coin: paidCoinName }, st);
    if (ownProblem !== undefined) return ownProblem;
    return amount !== undefined && range ? conversionRangeProblem(st, amount, range) : undefined;
  };
  const problem = getProblem();
  return {
    /** Balance of the paid coin. Undefined while loading. */
    available,
    /** Whether the user has to add funds first. */
    needsFunds: !mayBePending && available !== undefined && Number(available) === 0,
    /** Latest price of the pair. Undefined while loading, like the limits. */
    price: price ? new SafeDecimal(price).toFixed() : undefined,
    areLimitsKnown: range !== undefined,
    /** Error text for the entered amount. */
    problem,
    /** The amount to convert. Undefined if none is entered, or if it has a problem. */
    amount: problem === undefined ? amount : undefined,
  };
};
