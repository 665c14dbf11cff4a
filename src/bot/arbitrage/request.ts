import { forkJoin, map, type Observable, throwError } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { queryCoinTransferInfo } from '@/bot/create/checks/marketQueries';
import { checkPairStates } from '@/bot/create/checks/pairState';
import { invalidFormError } from '@/bot/invalidFormError';
import { CoinTransferStatus } from '@/bot/terms';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

// An arbitrage bot buys a coin on the spot market and sells its perpetual. Price changes of both cancel each other out, and the bot
// earns the funding payments.

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** All amounts are in the quote coin. */
export interface ArbitrageForm {
  orderType: string;
  spotSymbol?: Pair;
  /** The perpetual, as named in requests. Coin-margined example: "BTC.CMSWAP/USD", elsewhere called "USDT.PERP/BTC". */
  swapSymbol?: Pair;
  /** The pair supports arbitrage. */
  isValidSymbol: boolean;
  invest: string;
  minInvest: string;
  maxInvest?: Numeric;
  balance: Numeric;
  leverage: number;
  /**
   * Worst price difference at which the bot may open, as a fraction of the spot price. Negative if the perpetual is cheaper.
   * Default: -0.001.
   */
  priceDiffLimit?: string;
}

const problemOf = (form: ArbitrageForm): string | undefined => {
  const { spotSymbol, swapSymbol, invest, minInvest, maxInvest } = form;
  if (!spotSymbol || !swapSymbol || invest === '') return $st('trade_params_not_fill_enough');
  if (!form.isValidSymbol) return $st('trade_choose_symbol_support_fsa');
  const amount = new SafeDecimal(invest);
  if (amount.lessThan(new SafeDecimal(minInvest)))
    return $st('trade_error_low_amount', { text: `${minInvest} ${swapSymbol.quote}` });
  if (amount.greaterThan(form.balance)) return $st('trade_error_balance_not_enough');
  if (maxInvest !== undefined && amount.greaterThan(maxInvest))
    return $st('trade_error_high_cost', { cost: `${String(maxInvest)} ${swapSymbol.quote}` });
  return new SafeDecimal(form.priceDiffLimit ?? '').lessThan(-0.5)
    ? $st('fsa_create_order_price_diff_too_low', { min: '-50%' })
    : undefined;
};

/** Request for a new arbitrage. Throws an error with the first problem of the form. */
export const getCreateOrderRequest = (form: ArbitrageForm) => {
  const problem = problemOf(form);
  if (problem) throw invalidFormError(problem);
  return {
    type: form.orderType,
    spotBase: form.spotSymbol?.base,
    spotQuote: form.spotSymbol?.quote,
    spotExchange: ExchangeID.VIZEDIR2,
    swapBase: form.swapSymbol?.base,
    swapQuote: form.swapSymbol?.quote,
    swapExchange: ExchangeID.VELKOR_SWAP,
    investment: form.invest,
    leverage: form.leverage,
    // The same for all arbitrages, like `price_ratio`.
    direction: 'long',
    price_diff_limit: form.priceDiffLimit || '-0.001',
    price_ratio: '1',
  };
};

/** Reason why funds can't be transferred between the spot and futures accounts now, if any. */
const checkCoinsTransferInfo = ({ base, quote }: Pair): Observable<string | undefined> =>
  queryCoinTransferInfo().pipe(
    map(({ spotCoins, futureCoins }) => {
      // `spotCoins` contains only pairs whose trading is suspended.
      if (spotCoins.some((pair) => pair.base === base && pair.quote === quote))
        return $st('symbol_under_maintenance_cannot_trade');
      return futureCoins.some(
        ({ coin, futureUsdtStatus }) => coin === quote && futureUsdtStatus === CoinTransferStatus.disabled,
      )
        ? $st('fsa_transfer_status_disabled_error')
        : undefined;
    }),
  );

interface Markets {
  spotSymbol?: Pair;
  /** The same perpetual as `swapSymbol` in the form, but with the app's own name, such as "USDT.PERP/BTC". */
  perpetual?: Pair;
}

/** Checks before creation. Fails if a pair can't be traded or funds can't be transferred. */
export const verifyOrder = ({ spotSymbol, perpetual }: Markets): Observable<true> => {
  if (!spotSymbol || !perpetual)
    return throwError(() => invalidFormError($st('trade_choose_symbol_support_fsa')));
  return forkJoin([checkCoinsTransferInfo(spotSymbol), checkPairStates([spotSymbol, perpetual])]).pipe(
    map(([problem]) => {
      if (problem) throw invalidFormError(problem);
      return true;
    }),
  );
};
