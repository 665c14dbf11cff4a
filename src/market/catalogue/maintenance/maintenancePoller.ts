import { toNumberOrNaN, toOptionalId, toRecordList } from '@/network/answer/fields';
import { customReport } from '@/network/report/crashReport';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';

export type ListListener = (symbols: readonly string[]) => void;

/** Milliseconds. */
const pollPeriod = 30_000;
/** Value of `state` if trading is stopped, and of `stock_state` if the underlying market is closed. */
const stopped = 2;

const stoppedSymbols = (items: unknown, state: 'state' | 'stock_state'): string[] =>
  toRecordList(items).flatMap((item) =>
    toNumberOrNaN(item[state]) === stopped ? (toOptionalId(item.symbol) ?? []) : [],
  );

const isSameList = (a: readonly string[], b: readonly string[]) =>
  a.length === b.length && a.every((symbol, i) => symbol === b[i]);

/** Polls which pairs are under maintenance, and which underlying markets are closed. */
class MaintenancePoller {
  // These sets decide what can be traded. A failed poll empties them, so that no pair stays blocked.
  maintainSymbol: ReadonlySet<string> = new Set();
  closeMarketSymbol: ReadonlySet<string> = new Set();
  // Views only use these lists to mark and sort pairs. A failed poll keeps them, so that the marks don't flicker.
  cachedMaintainSymbolList: readonly string[] = [];
  cachedCloseMarketList: readonly string[] = [];
  readonly maintainListeners = new Set<ListListener>();
  readonly closeMarketListeners = new Set<ListListener>();

  constructor() {
    this.poll();
    setInterval(() => this.poll(), pollPeriod);
  }

  poll() {
    const { publicApiHost } = hosts();
    Network.get({ url: `${publicApiHost}/symbols_status` }).subscribe({
      next: (data) => this.update(data),
      error: () => this.clear(),
    });
  }

  private clear() {
    this.maintainSymbol = new Set();
    this.closeMarketSymbol = new Set();
  }

  private update(data: unknown) {
    if (!Array.isArray(data)) {
      this.clear();
      customReport({
        err: new Error('fetchMaintainSymbol invalid data'),
        name: 'symbols_status',
        tags: { func: 'fetchMaintainSymbol' },
        extras: { data },
      });
      return;
    }
    this.maintainSymbol = new Set(stoppedSymbols(data, 'state'));
    this.closeMarketSymbol = new Set(stoppedSymbols(data, 'stock_state'));
    const maintained = [...this.maintainSymbol];
    const closed = [...this.closeMarketSymbol];
    // Keep the old object if the list is equal, so that views don't render again.
    if (!isSameList(this.cachedMaintainSymbolList, maintained)) this.cachedMaintainSymbolList = maintained;
    if (!isSameList(this.cachedCloseMarketList, closed)) this.cachedCloseMarketList = closed;
    for (const listener of this.closeMarketListeners) listener(this.cachedCloseMarketList);
    for (const listener of this.maintainListeners) listener(this.cachedMaintainSymbolList);
  }
}

let poller: MaintenancePoller | undefined;

/** Returns the shared instance, and creates it on first use. */
export const maintenancePoller = (): MaintenancePoller => (poller ??= new MaintenancePoller());
