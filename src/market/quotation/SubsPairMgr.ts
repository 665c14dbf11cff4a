import { Observable } from 'rxjs';
import type { SendOnChannel } from './SendOnChannel';
import type { SubscribeEventType } from './SubscribeEventType';

interface Options<Item> {
  /** Items with the same key are one. */
  keyOf?: (item: Item) => string;
  /** Turns what is wanted into what is asked for. */
  combine?: (items: Item[]) => Item[];
}

/** Values in the order of their names, so that the order in which an item was written does not matter. */
const defaultKey = (item: object) =>
  Object.entries(item)
    .toSorted(([a], [b]) => (a < b ? -1 : 1))
    .map(([name, value]) => `${name}=${value}`)
    .join('/');

/**
 * Counts how many listeners want each item of a channel, and asks for the whole set when it has changed. Changes of one
 * moment travel in one message: a page that opens sixty pairs costs no more than one.
 */
export class SubsPairMgr<Item extends object> {
  private readonly wanted = new Map<string, { item: Item; count: number }>();
  private readonly keyOf: (item: Item) => string;
  private readonly combine: (items: Item[]) => Item[];
  private sent = '';
  private isForced = false;
  private isScheduled = false;

  constructor(
    private readonly channel: SubscribeEventType,
    private readonly send: SendOnChannel,
    { keyOf = defaultKey, combine = (items) => items }: Options<Item> = {},
  ) {
    this.keyOf = keyOf;
    this.combine = combine;
  }

  /** How many items somebody wants. */
  get size() {
    return this.wanted.size;
  }

  add(items: readonly Item[]) {
    for (const item of items) {
      const key = this.keyOf(item);
      const entry = this.wanted.get(key);
      if (entry) entry.count += 1;
      else this.wanted.set(key, { item, count: 1 });
    }
    this.schedule();
  }

  remove(items: readonly Item[]) {
    for (const item of items) {
      const key = this.keyOf(item);
      const entry = this.wanted.get(key);
      if (!entry) continue;
      entry.count -= 1;
      if (entry.count === 0) this.wanted.delete(key);
    }
    this.schedule();
  }

  /** The source, with the items subscribed for as long as somebody listens. */
  during<T>(items: readonly Item[], source: Observable<T>): Observable<T> {
    return new Observable((subscriber) => {
      const subscription = source.subscribe(subscriber);
      this.add(items);
      return () => {
        subscription.unsubscribe();
        this.remove(items);
      };
    });
  }

  /** Asks for the current set again: the server answers with the whole state. */
  justReSubscribe() {
    this.isForced = true;
    this.schedule();
  }

  private schedule() {
    if (this.isScheduled) return;
    this.isScheduled = true;
    queueMicrotask(() => this.flush());
  }

  private flush() {
    this.isScheduled = false;
    const items = this.combine([...this.wanted.values()].map(({ item }) => item));
    const keys = items.map(this.keyOf).toSorted().join('|');
    const isDue = keys !== this.sent || (this.isForced && items.length > 0);
    this.sent = keys;
    this.isForced = false;
    if (!isDue) return;
    this.send(this.channel, items);
  }
}
