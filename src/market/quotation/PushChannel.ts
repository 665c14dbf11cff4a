import { defer, type Observable, Subject } from 'rxjs';
import type { SendOnChannel } from './SendOnChannel';
import type { SubscribeEventType } from './SubscribeEventType';
import { SubsPairMgr } from './SubsPairMgr';

/** A channel that keeps nothing: whoever begins to listen makes the server tell the current state anew. */
export class PushChannel<Item extends object, Push> {
  private readonly pushes = new Subject<Push>();
  private readonly pool: SubsPairMgr<Item>;

  constructor(channel: SubscribeEventType, send: SendOnChannel, combine?: (items: Item[]) => Item[]) {
    this.pool = new SubsPairMgr<Item>(channel, send, { combine });
  }

  push = (push: Push) => this.pushes.next(push);

  /** Asks for the whole current state, on behalf of all who listen. */
  refresh = () => this.pool.justReSubscribe();

  /** All pushes of the channel, with some items subscribed meanwhile. */
  follow = (items: readonly Item[]): Observable<Push> =>
    defer(() => {
      this.refresh();
      return this.pool.during(items, this.pushes);
    });
}
