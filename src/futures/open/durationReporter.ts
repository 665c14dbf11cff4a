import { now } from '@/network/clock/now';
import { getTradeDependencyInstance } from '@/network/dependency/holder';

let openedAt: number | undefined;

/** Reports how many milliseconds the futures page was open. The page calls `register` when it opens, then `unregister`. */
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
