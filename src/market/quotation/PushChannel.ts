import { defer, type Observable, Subject } from 'rxjs';
import type { SendOnChannel } from './SendOnChannel';
import type { SubscribeEventType } from './SubscribeEventType';
import { SubsPairMgr } from './SubsPairMgr';

/**
 * One kind of live market data, such as candles or order books. The app sends the server a list of items, such as pairs, and the
 * server pushes their changes. Nothing is cached here, so each new subscriber makes the server send the current state again.
 */
export class PushChannel<Item extends object, Push> {
  private readonly pushes = new Subject<Push>();
  private readonly pool: SubsPairMgr<Item>;

  /** `combine` converts the items of all subscribers into those to request. */
  constructor(channel: SubscribeEventType, send: SendOnChannel, combine?: (items: Item[]) => Item[]) {
    this.pool = new SubsPairMgr<Item>(channel, send, { combine });
  }

  push = (push: Push) => this.pushes.next(push);

  /** Requests the complete current state for all subscribers. */
  refresh = () => this.pool.justReSubscribe();

  /**
   * Subscribes to the given items until the caller unsubscribes. Also emits the pushes for items of other subscribers, which the
   * caller has to filter out.
   */
  pushesFor = (items: readonly Item[]): Observable<Push> =>
    defer(() => {
      // Only schedules the request. It is sent after the next line has added the new items.
      this.refresh();
      return this.pool.subscribeDuring(items, this.pushes);
    });
}
