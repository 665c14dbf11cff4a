import { type Observer, Subject, type Subscription } from 'rxjs';

interface DataEvent {
  /** Name of a store action, such as "type_future_pair_changed". `data` is its payload. */
  type: string;
  data: unknown;
}

/** Event bus between screens. Subscribers receive only later events. */
export class DataSubject {
  static readonly shared = new DataSubject();

  private readonly events = new Subject<DataEvent>();

  next(type: string, data: unknown) {
    this.events.next({ type, data });
  }

  subscribe(observer: Partial<Observer<DataEvent>> | ((event: DataEvent) => void)): Subscription {
    return this.events.subscribe(observer);
  }
}
