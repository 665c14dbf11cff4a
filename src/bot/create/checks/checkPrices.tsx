import { defer, from, type Observable, switchMap, tap } from 'rxjs';
import { $st, type PlainMessageId } from '@/base/texts/translate';
import type { PriceNonComplianceType, PriceWarning } from '@/bot/grid/compliance';
import type { CheckWarning } from '@/change/checks';
import { ask, askAll } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { report } from '@/network/report/analytics';
import { type Moving, movingGridProblem, priceWarnings, type ShownPrices } from './priceWarnings';

/** However it is closed, the bot doesn't start. */
const tellMovingGrid = (problem: PlainMessageId): Observable<boolean> =>
  ask<boolean>(
    inSheet(),
    ({ leave }) => (
      <SheetFrame
        title={$st('bot.futures.grid.move.check.title')}
        actions={[{ text: $st('got_it_title'), onPress: leave }]}
      >
        {$st(problem)}
      </SheetFrame>
    ),
    { ifLeft: false },
  );

/** The prices to which users go back, as analytics know them. */
const priceNames: Record<PriceNonComplianceType, string> = {
  topNonCompliance: 'price_range_top_price',
  bottomNonCompliance: 'price_range_bottom_price',
  rangeNonCompliance: 'price_range_price',
  triggerPriceNonCompliance: 'trigger_price',
  tpNonCompliance: 'tp',
  slNonCompliance: 'sl',
};

const askAbout = (warning: PriceWarning, currentPrice: string): Observable<boolean> =>
  defer(() => from(import('@/bot/screens/create/askPriceWarning'))).pipe(
    switchMap(({ askPriceWarning }) => askPriceWarning(warning, currentPrice)),
    tap((isKept) => {
      const name = warning.isUpper ? 'sl_high' : priceNames[warning.type];
      if (!isKept) report(`create_order_modify_${name}`);
    }),
  );

/**
 * A check of each new grid: it has a doubt where prices lie far from the market, and asks about one after the other. Only
 * where the user keeps them all, and a moving grid starts inside its range, the grid goes on. `shownPrice` is the current one
 * with its coin.
 */
export const checkGFCreateOrderLimit = (
  prices: ShownPrices & Partial<Moving>,
  shownPrice: string,
): CheckWarning | undefined => {
  const warnings = priceWarnings(prices);
  const outside = movingGridProblem({ isMoving: false, ...prices });
  if (!warnings.length && !outside) return undefined;
  return {
    about: [...warnings.map(({ type, isUpper }) => `${type}${isUpper ? '/upper' : ''}`), outside].join(),
    ask: () =>
      askAll([
        ...warnings.map((warning) => askAbout(warning, shownPrice)),
        ...(outside ? [tellMovingGrid(outside)] : []),
      ]),
  };
};
