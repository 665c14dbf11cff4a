import { defer, type Observable, Subject } from 'rxjs';
import type { SendOnChannel } from './SendOnChannel';
import type { SubscribeEventType } from './SubscribeEventType';
import { SubsPairMgr } from './SubsPairMgr';

/** A channel without a cache: each new subscriber makes the server send the current state again. */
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

  /** Emits all pushes of the channel. The given items are subscribed until the caller unsubscribes. */
  pushesFor = (items: readonly Item[]): Observable<Push> =>
    defer(() => {
      // Sent after this task, so the request includes the new items.
      this.refresh();
      return this.pool.subscribeDuring(items, this.pushes);
    });
}
