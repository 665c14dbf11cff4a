import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

let openedAt: number | undefined;

/** Reports how long the futures page was open. The duration of orders is reported with each order. */
export const FuturesDurationReporter = {
  register: () => {
    openedAt = now();
  },
  unregister: () => {
    if (openedAt === undefined) return;
    getTradeDependencyInstance().report('futures_trade_page_duration', { duration: now() - openedAt });
    openedAt = undefined;
  },
};
