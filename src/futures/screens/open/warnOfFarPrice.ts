import type { CheckWarning } from '@/change/checks';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { type FarPrice, farPriceWarning } from '@/order/submit/farPriceWarning';

// Reports want to know the page. The forms stand on several, and none of these has a name in the reports.
const report = (event: string) => getTradeDependencyInstance().report(event, { source: 'unknown' });

/** Warns of a limit that trades at once, and reports what users make of that. */
export const warnOfFarPrice = (order: FarPrice): CheckWarning => {
  const doubt = farPriceWarning({
    ...order,
    onAnswer: (isYes) => report(isYes ? 'lite_filled_immediately_confirm' : 'lite_filled_immediately_cancel'),
  });
  return {
    ...doubt,
    ask: () => {
      report('lite_limit_filled_immediately_warning');
      return doubt.ask();
    },
  };
};
