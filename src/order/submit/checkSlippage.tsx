import { defer, type Observable, of } from 'rxjs';
import type { CheckWarning } from '@/change/checks';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion } from '@/component/alert/showQuestion';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import {
  checkSlippageFromOrderBook,
  createSlippageCheckFlow,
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

/** Slippage above which the user is warned, as a fraction of the price: 0.5%. */
const warningThreshold = 0.005;
/** How much the slippage may grow after the user's confirmation without stopping the order. */
const slack = 0.005;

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
 * Checks whether a market order would move the price by more than `warningThreshold`. Emits a warning to confirm, or true if there is
 * none or the user has turned them off.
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
    // The check runs again right before the order is sent. A warning then stops the order, unless the slippage has grown by at most
    // `slack` since the user's confirmation:
    //
    // - If the user has confirmed a warning, `size` is compared with the size of that one.
    // - If there was none, the slippage was below the threshold. `isSlight` allows `slack` above it.
    const toWarning = (estimate: SlippageResult): CheckWarning => ({
      about: `slippage/${pair.base}/${pair.quote}`,
      size: estimate.slippageRatio,
      slack,
      isSlight: estimate.slippageRatio <= warningThreshold + slack,
      ask: () => confirmSlippage(toDisplayed(estimate, pair), warning),
    });
    const check = createSlippageCheckFlow({
      checkSlippage: checkSlippageFromOrderBook,
      showWarning: (estimate) => of(toWarning(estimate)),
    });
    return check({
      pair,
      side: side === 'BUY' ? 'buy' : 'sell',
      quantity,
      quantityType,
      slippageThreshold: warningThreshold,
    });
  });
