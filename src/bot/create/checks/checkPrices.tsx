import { defer, from, type Observable, switchMap, tap } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { PriceNonComplianceType, PriceWarning } from '@/bot/grid/compliance';
import type { CheckWarning } from '@/change/checks';
import { presentInSheet } from '@/component/alert/presenters';
import { showQuestion, showQuestionsInOrder } from '@/component/alert/showQuestion';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { report } from '@/network/report/analytics';
import { type DisplayedPrices, type Moving, movingGridProblem, priceWarnings } from './priceWarnings';

/** Emits false however the sheet is closed, as the bot can't start. */
const showMovingGridProblem = (problem: PlainMessageId): Observable<boolean> =>
  showQuestion<boolean>(
    presentInSheet(),
    ({ close }) => (
      <SheetFrame
        title={$st('bot.futures.grid.move.check.title')}
        actions={[{ text: $st('got_it_title'), onPress: close }]}
      >
        {$st(problem)}
      </SheetFrame>
    ),
    { answerIfClosed: false },
  );

/** Analytics names of the prices that the user decides to change. */
const priceNames: Record<PriceNonComplianceType, string> = {
  topNonCompliance: 'price_range_top_price',
  bottomNonCompliance: 'price_range_bottom_price',
  rangeNonCompliance: 'price_range_price',
  triggerPriceNonCompliance: 'trigger_price',
  tpNonCompliance: 'tp',
  slNonCompliance: 'sl',
};

const confirmPrice = (warning: PriceWarning, currentPrice: string): Observable<boolean> =>
  defer(() => from(import('@/bot/screens/create/confirmFarPrice'))).pipe(
    switchMap(({ confirmFarPrice }) => confirmFarPrice(warning, currentPrice)),
    tap((isPriceConfirmed) => {
      // `isUpper`: the upper stop-loss of a neutral grid.
      const name = warning.isUpper ? 'sl_high' : priceNames[warning.type];
      if (!isPriceConfirmed) report(`create_order_modify_${name}`);
    }),
  );

/**
 * Warns about prices of a new grid that are far from the market, one after another. The grid continues only if the user keeps
 * them all, and if the start price of a moving grid is inside its range. `displayedPrice`: current price with its coin.
 */
export const checkGFCreateOrderLimit = (
  prices: DisplayedPrices & Partial<Moving>,
  displayedPrice: string,
): CheckWarning | undefined => {
  const warnings = priceWarnings(prices);
  const movingProblem = movingGridProblem({ isMoving: false, ...prices });
  if (!warnings.length && !movingProblem) return undefined;
  return {
    // The check is repeated before the request: it then asks again only if other prices are affected.
    about: [
      ...warnings.map(({ type, isUpper }) => `${type}${isUpper ? '/upper' : ''}`),
      movingProblem,
    ].join(),
    ask: () =>
      showQuestionsInOrder([
        ...warnings.map((warning) => confirmPrice(warning, displayedPrice)),
        ...(movingProblem ? [showMovingGridProblem(movingProblem)] : []),
      ]),
  };
};
