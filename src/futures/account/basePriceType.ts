/*
 * Reads and changes the stored choice of the price that triggers watch, as an observable for
 * one-off logic and as a hook for views. Both use the same key and check the stored text against
 * the enum.
 */
import { map, type Observable } from 'rxjs';
import { LocalStorage } from '@/network/store/LocalStorage';
import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import { DEFAULT_BASE_PRICE_TYPE, TriggerPriceType } from '../terms/triggers';

const key = 'KEY_TRADE_BASE_PRICE_TYPE';
/**
 * Undefined for a missing entry or a text that the enum doesn't contain, so that `??` in the
 * callers picks the default.
 */
const known = (stored?: string) => Object.values(TriggerPriceType).find((type) => type === stored);

/** Which price triggers watch, unless the user says otherwise. */
export const getTradeBasePriceType = (
  fallback: TriggerPriceType = DEFAULT_BASE_PRICE_TYPE,
): Observable<TriggerPriceType> => LocalStorage.get(key).pipe(map((stored) => known(stored) ?? fallback));

/** All views of it change together. */
export const useTradeBasePriceType = (isActive = true) => {
  const { value, setValue } = useStateFromLocalStorage<string>({
    isActive,
    key,
    valueType: ValueType.string,
  });
  return {
    basePriceType: known(value) ?? DEFAULT_BASE_PRICE_TYPE,
    changePriceType: (type: TriggerPriceType) => setValue(type),
  };
};
