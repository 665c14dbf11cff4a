import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { askFarPrice, type FarPrice } from '@/trade_api/submit/askFarPrice';

/** Warns of a limit that trades at once, and reports what users make of that. */
export const warnOfFarPrice = (order: FarPrice) => {
  const { report } = getTradeDependencyInstance();
  report('lite_limit_filled_immediately_warning');
  return askFarPrice({
    ...order,
    onAnswer: (isYes) => report(isYes ? 'lite_filled_immediately_confirm' : 'lite_filled_immediately_cancel'),
  });
};
