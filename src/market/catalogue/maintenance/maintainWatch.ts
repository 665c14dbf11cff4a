import { idOf, recordsOf, toNumberOrNaN } from '@/network/answer/fields';
import { customReport } from '@/network/report/crashReport';
import { hosts } from '@/network/request/ask';
import { Network } from '@/network/request/Network';

export type ListListener = (symbols: readonly string[]) => void;

const pollPeriod = 30_000;
/** In both states of a pair: its trading is stopped, its underlying market is closed. */
const stopped = 2;

const symbolsWith = (items: unknown, state: 'state' | 'stock_state'): string[] =>
  recordsOf(items).flatMap((item) =>
    toNumberOrNaN(item[state]) === stopped ? (idOf(item.symbol) ?? []) : [],
  );

const isSameList = (a: readonly string[], b: readonly string[]) =>
  a.length === b.length && a.every((symbol, i) => symbol === b[i]);

/** Asks the exchange again and again which pairs are under maintenance, and which markets are closed. */
class MaintainWatch {
  maintainSymbol: ReadonlySet<string> = new Set();
  closeMarketSymbol: ReadonlySet<string> = new Set();
  /** As last published. They outlive a failed poll, after which no pair counts as stopped. */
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
      next: (data) => this.take(data),
      error: () => this.forget(),
    });
  }

  private forget() {
    this.maintainSymbol = new Set();
    this.closeMarketSymbol = new Set();
  }

  private take(data: unknown) {
    if (!Array.isArray(data)) {
      this.forget();
      customReport({
        err: new Error('fetchMaintainSymbol invalid data'),
        name: 'symbols_status',
        tags: { func: 'fetchMaintainSymbol' },
        extras: { data },
      });
      return;
    }
    this.maintainSymbol = new Set(symbolsWith(data, 'state'));
    this.closeMarketSymbol = new Set(symbolsWith(data, 'stock_state'));
    const [maintained, closed] = [[...this.maintainSymbol], [...this.closeMarketSymbol]];
    // A list that says the same stays the same object, so that no view is drawn again for it.
    if (!isSameList(this.cachedMaintainSymbolList, maintained)) this.cachedMaintainSymbolList = maintained;
    if (!isSameList(this.cachedCloseMarketList, closed)) this.cachedCloseMarketList = closed;
    for (const listener of this.closeMarketListeners) listener(this.cachedCloseMarketList);
    for (const listener of this.maintainListeners) listener(this.cachedMaintainSymbolList);
  }
}

let watch: MaintainWatch | undefined;

/** The one watch of the run. It starts with its first user. */
export const maintainWatch = (): MaintainWatch => (watch ??= new MaintainWatch());
