import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

let shownSince: number | undefined;

/** Reports how long the futures page was open. The duration of orders is reported with each order. */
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
