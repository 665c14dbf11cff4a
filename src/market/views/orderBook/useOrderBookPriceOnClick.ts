import { useEffect, useEffectEvent } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { usePageFocused } from '@/base/activity/usePageActive';
import { AppHapticType, hapticTrigger } from '@/component/toast/hapticTrigger';
import { isTyping } from '@/platform/page/typing';
import { FUTURE_ORDER_BOOK } from './futureOrderBookEvent';

/** Id of the price field that has the focus, among all fields that use this hook. */
let focusedId: string | undefined;

const clearFocus = (id: string) => {
  if (focusedId === id) focusedId = undefined;
};

interface Options {
  /** Id of the field. */
  id: string;
  setPrice: (price: number) => void;
  /** Also takes the price while no text field has the focus. */
  isDefault?: boolean;
  enabled?: boolean;
}

/**
 * Enters a price that was tapped in the order book into the focused price field. The field needs the returned handlers, unless it
 * only takes prices as the default.
 */
export const useOrderBookPriceOnClick = ({ id, setPrice, isDefault = false, enabled = true }: Options) => {
  // Other pages can have an order book, too: react only while this page is focused.
  const isListening = usePageFocused() && enabled;
  const enterPrice = useEffectEvent((price: number) => {
    const hasFocus = focusedId === id;
    const takesPriceAsDefault = isDefault && !isTyping();
    if (!hasFocus && !takesPriceAsDefault) return;
    setPrice(price);
    hapticTrigger(AppHapticType.selectPrice);
  });
  useEffect(() => {
    if (!isListening) return undefined;
    const subscription = DeviceEventEmitter.addListener(FUTURE_ORDER_BOOK, (price: number) =>
      enterPrice(price),
    );
    return () => subscription.remove();
  }, [isListening]);
  const onBlur = () => clearFocus(id);
  useEffect(() => () => clearFocus(id), [id]);
  return {
    onFocus: () => {
      focusedId = id;
      return id;
    },
    onBlur,
  };
};
