import { useEffect, useEffectEvent } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { isTyping } from '@/platform/page/typing';
import { FUTURE_ORDER_BOOK } from './futureOrderBookEvent';

/** The price field that has the focus. */
let focused: string | undefined;

const forget = (id: string) => {
  if (focused === id) focused = undefined;
};

interface Options {
  /** Of the field. */
  id: string;
  setPrice: (price: number) => void;
  /** Takes the price also while nothing is being typed. */
  isDefault?: boolean;
  enabled?: boolean;
}

/** A tap on a price of the order book fills the price field that is being typed into, and no other. */
export const useOrderBookPriceOnClick = ({ id, setPrice, isDefault = false, enabled = true }: Options) => {
  // Pages beside this one have a book too.
  const isListening = usePageFocused() && enabled;
  const take = useEffectEvent((price: number) => {
    if (focused !== id && (!isDefault || isTyping())) return;
    setPrice(price);
    hapticTrigger(AppHapticType.selectPrice);
  });
  useEffect(() => {
    if (!isListening) return undefined;
    const taps = DeviceEventEmitter.addListener(FUTURE_ORDER_BOOK, (price: number) => take(price));
    return () => taps.remove();
  }, [isListening]);
  const onBlur = () => forget(id);
  useEffect(() => () => forget(id), [id]);
  return {
    onFocus: () => {
      focused = id;
      return id;
    },
    onBlur,
  };
};
