import { BehaviorSubject } from 'rxjs';

/** A value that is changed in place, and a stream that tells of it when its owner says so. */
export class CacheData<T> {
  private readonly subject: BehaviorSubject<T>;
  constructor(private data: T) {
    this.subject = new BehaviorSubject(data);
  }

  getData = (): T => this.data;
  getSubject = (): BehaviorSubject<T> => this.subject;
  emit = () => this.subject.next(this.data);
  /** Takes another value without telling yet. */
  set = (data: T) => {
    this.data = data;
  };
  replace = (data: T) => {
    this.set(data);
    this.emit();
  };
}
