import { BehaviorSubject } from 'rxjs';

/** Holds a value that is changed in place, and emits it when the owner calls `emit`. */
export class CacheData<T> {
  private readonly subject: BehaviorSubject<T>;
  constructor(private data: T) {
    this.subject = new BehaviorSubject(data);
  }

  getData = (): T => this.data;
  getSubject = (): BehaviorSubject<T> => this.subject;
  emit = () => this.subject.next(this.data);
  /** Replaces the value without emitting it. */
  set = (data: T) => {
    this.data = data;
  };
  replace = (data: T) => {
    this.set(data);
    this.emit();
  };
}
