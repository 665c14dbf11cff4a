import type { CheckWarning } from '@/change/checks';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { type FarPrice, farPriceWarning } from '@/order/submit/farPriceWarning';

// Analytics expect a page name, but the form is on several pages without one.
const report = (event: string) => getTradeDependencyInstance().report(event, { source: 'unknown' });

/** Warns that a limit order would trade at once, which the caller checks. Reports the user's decision to analytics. */
export const warnOfFarPrice = (order: FarPrice): CheckWarning => {
  const warning = farPriceWarning({
    ...order,
    onDecision: (isConfirmed) =>
      report(isConfirmed ? 'lite_filled_immediately_confirm' : 'lite_filled_immediately_cancel'),
  });
  return {
    ...warning,
    ask: () => {
      report('lite_limit_filled_immediately_warning');
      return warning.ask();
    },
  };
};
