import { useCallback, useEffect, useRef, useState } from 'react';
import type { Observable } from 'rxjs';
import { observableStore } from './observableStore';
import { StateStorage } from './StateStorage';

export enum ValueType {
  string = 'string',
  object = 'object',
}

interface Options {
  /** Reads the stored value only while true. */
  isActive?: boolean;
  key: string;
  /** Values of another type are ignored, such as numbers and booleans. */
  valueType: ValueType;
}

const isOfType = (value: unknown, valueType: ValueType) => typeof value === valueType;

/**
 * A stored value that all components with the same key share. `observableStore` keeps it on the device, `StateStorage` passes
 * changes to the components.
 */
export const useStateFromLocalStorage = <T>({ isActive = true, key, valueType }: Options) => {
  const [value, setLocalValue] = useState(() => StateStorage.getValue(key) as T | undefined);
  /** Whether the value has been read from the device. */
  const [isInitialized, setInitialized] = useState(false);
  const writes = useRef(0);

  const removeValue = useCallback(() => {
    writes.current += 1;
    observableStore.removeItem(key);
    StateStorage.setValue(key, undefined);
  }, [key]);

  const setValue = useCallback(
    (next: T | null | undefined) => {
      if (next === null || next === undefined) {
        removeValue();
        return;
      }
      if (!isOfType(next, valueType)) return;
      writes.current += 1;
      if (valueType === ValueType.object) observableStore.setObject(key, next);
      else observableStore.setItem(key, String(next));
      StateStorage.setValue(key, next);
    },
    [key, valueType, removeValue],
  );

  useEffect(() => StateStorage.subscribe(key, (next) => setLocalValue(next as T | undefined)), [key]);

  useEffect(() => {
    if (!isActive) return undefined;
    const writesBefore = writes.current;
    const stored: Observable<unknown> =
      valueType === ValueType.object ? observableStore.getObject<T>(key) : observableStore.getItem(key);
    const reading = stored.subscribe((next) => {
      // `setValue` also updates the other components. Ignore the stored value if a newer one was set in the meantime.
      if (writes.current === writesBefore) setValue(next as T | null | undefined);
      setInitialized(true);
    });
    return () => reading.unsubscribe();
  }, [isActive, key, valueType, setValue]);

  return { value, isInitialized, setValue, removeValue };
};
