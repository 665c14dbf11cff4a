import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

let shownSince: number | undefined;

/** Tells how long the futures page was shown. What an order takes is told with the order. */
export const FuturesDurationReporter = {
  register: () => {
    shownSince = now();
  },
  unregister: () => {
    if (shownSince === undefined) return;
    getTradeDependencyInstance().report('futures_trade_page_duration', { duration: now() - shownSince });
    shownSince = undefined;
  },
};
