import { Observable } from 'rxjs';
import type { SendOnChannel } from './SendOnChannel';
import type { SubscribeEventType } from './SubscribeEventType';

interface Options<Item> {
  /** Items with the same key are subscribed only once. */
  keyOf?: (item: Item) => string;
  /** Converts the items of all subscribers into those to request. */
  combine?: (items: Item[]) => Item[];
}

/** Sorts the fields, so that their order makes no difference. */
const defaultKey = (item: object) =>
  Object.entries(item)
    .toSorted(([a], [b]) => (a < b ? -1 : 1))
    .map(([name, value]) => `${name}=${value}`)
    .join('/');

/**
 * Manages what the app subscribes to on one channel of the WebSocket, such as the pairs whose prices the server sends. Several
 * views can subscribe to the same item, so subscribers are counted. When the list of items changes, the complete list is sent.
 * Simultaneous changes are sent in one message.
 */
export class SubsPairMgr<Item extends object> {
  private readonly subscribed = new Map<string, { item: Item; count: number }>();
  private readonly keyOf: (item: Item) => string;
  private readonly combine: (items: Item[]) => Item[];
  private sentKeys = '';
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

  /** Number of subscribed items. */
  get size() {
    return this.subscribed.size;
  }

  add(items: readonly Item[]) {
    for (const item of items) {
      const key = this.keyOf(item);
      const entry = this.subscribed.get(key);
      if (entry) entry.count += 1;
      else this.subscribed.set(key, { item, count: 1 });
    }
    this.schedule();
  }

  remove(items: readonly Item[]) {
    for (const item of items) {
      const key = this.keyOf(item);
      const entry = this.subscribed.get(key);
      if (!entry) continue;
      entry.count -= 1;
      if (entry.count === 0) this.subscribed.delete(key);
    }
    this.schedule();
  }

  /** Returns `source`, and keeps the items subscribed while it has subscribers. */
  subscribeDuring<T>(items: readonly Item[], source: Observable<T>): Observable<T> {
    return new Observable((subscriber) => {
      const subscription = source.subscribe(subscriber);
      this.add(items);
      return () => {
        subscription.unsubscribe();
        this.remove(items);
      };
    });
  }

  /** Sends the list again, so that the server responds with the complete state. */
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
    const items = this.combine([...this.subscribed.values()].map(({ item }) => item));
    const keys = items.map(this.keyOf).toSorted().join('|');
    const isSendNeeded = keys !== this.sentKeys || (this.isForced && items.length > 0);
    this.sentKeys = keys;
    this.isForced = false;
    if (!isSendNeeded) return;
    this.send(this.channel, items);
  }
}
