import { useStateFromLocalStorage, ValueType } from '@/network/store/useStateFromLocalStorage';
import type { TriggerPriceType } from '@/order/triggerTerms';

/** Default price type of new triggers: the last one selected, shared by all open forms. Read from the device while `isActive`. */
export const useTradeBasePriceType = (isActive = true) => {
  const { value, setValue } = useStateFromLocalStorage<TriggerPriceType>({
    key: 'KEY_TRADE_BASE_PRICE_TYPE',
    valueType: ValueType.string,
    isActive,
  });
  const basePriceType: TriggerPriceType = value === 'MARKPRICE' ? value : 'LASTPRICE';
  return { basePriceType, changePriceType: setValue };
};
