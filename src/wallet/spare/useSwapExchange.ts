// Spare: a conversion as part of an investment. No form uses it at present.

import { useEffect, useRef, useState } from 'react';
import { $st, type Translate } from '@/base/texts/translate';
import { isBusy } from '@/change/busy';
import { reportOutcome } from '@/change/reportOutcome';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { toast } from '@/component/toast/toast';
import { conversionLockKey, convertCoin } from '@/wallet/conversion/conversion';
import { type ConversionRange, conversionRangeProblem } from '@/wallet/conversion/conversionLimits';
import { parseTypedAmount } from '@/wallet/withdrawal/amount';

interface Options {
  /** Coin to buy. */
  base: string;
  /** Coin to pay with. */
  quote: string;
  /** Amount to pay, as a decimal text. */
  amount: string;
  /** The form is on screen. If it no longer is after the conversion, `onReady` isn't called. */
  isFocused?: boolean;
}

interface SwapParameters {
  /** Price of the pair that the user has seen. */
  price: string;
}

/**
 * Buys the coin that a form needs. Returns a function and the received amount, which is 0 before the conversion. The function's
 * first call converts, and then calls `onReady` with the received amount. Further calls only call `onReady` again, until a new
 * amount requires a new conversion.
 */
export const useSwapExchange = ({ base, quote, amount, isFocused = true }: Options) => {
  const selection = [base, quote, amount].join('/');
  const [result, setResult] = useState<string>();
  const [lastSelection, setLastSelection] = useState(selection);
  if (selection !== lastSelection) {
    setLastSelection(selection);
    // While the user replaces the amount, the field is empty for a moment. Only the next amount discards the result.
    if (amount) setResult(undefined);
  }
  // Latest selection, to ignore results that are outdated or arrive after the form was closed.
  const latest = useRef({ selection: '', isFocused });
  useEffect(() => {
    latest.current = { selection, isFocused };
    return () => {
      latest.current = { selection: '', isFocused: false };
    };
  }, [selection, isFocused]);

  const start = (onReady: (result: string) => void, { price }: SwapParameters) => {
    if (result !== undefined) {
      onReady(result);
      return;
    }
    if (isBusy(conversionLockKey)) return;
    ProgressHud.show();
    void convertCoin({ base, quote, side: 'buy', amount, price }, (outcome) => {
      reportOutcome($st('swap_done'))(outcome);
      if (outcome.status !== 'accepted' || latest.current.selection !== selection) return;
      // The order was accepted, but the received amount is unknown.
      if (outcome.reply === undefined) return;
      const { received } = outcome.reply;
      setResult(received);
      if (latest.current.isFocused) onReady(received);
    }).finally(ProgressHud.dismiss);
  };
  return [start, Number(result ?? 0)] as const;
};

/**
 * Whether an amount can be converted: it must be within `range`. The balance isn't checked. Shows a toast if the amount is too low or
 * too high, but none while the range or the amount is unknown.
 */
export const checkTotalOrderBalance = (st: Translate, text: string, range?: ConversionRange): boolean => {
  const amount = parseTypedAmount(text);
  if (!range || amount === undefined) return false;
  const problem = conversionRangeProblem(st, amount, range);
  if (problem !== undefined) toast(problem);
  return problem === undefined;
};
