import { defer, type Observable, of } from 'rxjs';
import type { CheckWarning } from '@/change/checks';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  checkSlippageFromOrderBook,
  createSlippageCheckFlow,
  fallbackSlippage,
  type SlippageResult,
} from '@/market/depth/slippage';
import { SymbolUtils } from '@/market/pair/SymbolUtils';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { type AppSwitch, GetAppPreferences, SetAppPreferences } from '@/order/choices/appPreferences';
import { type Alternative, SlippageWarningSheet } from './SlippageWarningSheet';

/** Preferences that turn off the warnings, by kind of trade. `swap` is a conversion in the wallet. */
const warnings = {
  spot: 'enableSpotLargeOrderSlippageConfirm',
  swap: 'enableSwapSlippageConfirm',
  futures: 'enableFuturesSlippageConfirm',
  futures_close: 'enableFuturesCloseSlippageConfirm',
} as const satisfies Record<string, AppSwitch>;

/** Significant digits of inverted prices, which can have endless decimals. */
const maxDigits = 7;

export interface SlippageWarning {
  /** Identifies the order if several are sent together. */
  title?: string;
  tradeType: keyof typeof warnings;
  /** Alternatives that the warning offers. None by default. */
  actionTypes?: readonly Alternative[];
  /** Called if the user chooses an alternative. The order is not sent. */
  onRecommendAction?: (alternative: Alternative) => void;
}

interface MarketOrder extends SlippageWarning {
  pair: { base: string; quote: string };
  side: 'BUY' | 'SELL';
  quantity: string;
  /** `base`: a quantity in the base coin; `quote`: a value in the quote coin. */
  quantityType: 'base' | 'quote';
}

/** Shows the slippage warning. Emits true if the user continues with the market order. */
const confirmSlippage = (estimate: SlippageResult, warning: SlippageWarning): Observable<boolean> => {
  const { title, tradeType, actionTypes: alternatives = [], onRecommendAction } = warning;
  return showQuestion<boolean>(
    presentInSheet(),
    ({ answer, close }) => (
      <SlippageWarningSheet
        title={title}
        estimate={estimate}
        alternatives={alternatives}
        onCancel={close}
        onContinue={(isWarningDisabled, alternative) => {
          if (isWarningDisabled) SetAppPreferences(warnings[tradeType], false);
          answer(alternative === undefined);
          if (alternative) onRecommendAction?.(alternative);
        }}
      />
    ),
    { answerIfClosed: false },
  );
};

/** How much the slippage may grow after the user's confirmation without stopping the order: 0.005 is 0.5% of the price. */
const slack = Number(fallbackSlippage);

/** Inverts the prices of coin-margined pairs, as the app displays them. Buying one coin is then selling the other. */
const toDisplayed = (estimate: SlippageResult, { base, quote }: MarketOrder['pair']): SlippageResult => {
  const pair = SymbolDataProvider.getSymbol(base, quote);
  if (!pair || !SymbolUtils.isFuturesCMSymbol(pair)) return estimate;
  const best = new SafeDecimal(1).div(estimate.bestPrice);
  const last = new SafeDecimal(1).div(estimate.estimatedLastPrice);
  return {
    ...estimate,
    side: estimate.side === 'buy' ? 'sell' : 'buy',
    bestPrice: best.toSignificantDigits(maxDigits).toFixed(),
    estimatedLastPrice: last.toSignificantDigits(maxDigits).toFixed(),
    slippageRatio: last.minus(best).abs().div(best).toNumber(),
  };
};

/**
 * Checks whether a market order would move the price by more than the default `slippageThreshold`, which is 0.5%. Emits a warning
 * to confirm, or true if there is none or the user has turned them off.
 */
export const checkSlippageWithWarning = ({
  pair,
  side,
  quantity,
  quantityType,
  ...warning
}: MarketOrder): Observable<CheckWarning | true> =>
  defer(() => {
    if (!GetAppPreferences(warnings[warning.tradeType])) return of(true as const);
    // The check runs again right before the order is sent. It then stops the order if `size` has grown by more than `slack`.
    const toWarning = (estimate: SlippageResult): CheckWarning => ({
      about: `slippage/${pair.base}/${pair.quote}`,
      size: estimate.slippageRatio,
      slack,
      // The user saw no warning if the slippage was just below the threshold, which is as high as `slack`. It may then grow by
      // `slack`, too, before it stops the order.
      isSlight: estimate.slippageRatio <= 2 * slack,
      ask: () => confirmSlippage(toDisplayed(estimate, pair), warning),
    });
    const check = createSlippageCheckFlow({
      checkSlippage: checkSlippageFromOrderBook,
      showWarning: (estimate) => of(toWarning(estimate)),
    });
    return check({ pair, side: side === 'BUY' ? 'buy' : 'sell', quantity, quantityType });
  });
